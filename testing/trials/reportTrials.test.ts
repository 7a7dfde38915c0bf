/*
 * Runs the report trial through trySeeds with its own case file.
 */
import { runReportTrial } from './reportTrial';
import { trySeeds } from './trySeeds';

trySeeds('keptReportCases.json', 20, runReportTrial);
