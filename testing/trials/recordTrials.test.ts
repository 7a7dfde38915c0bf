/*
 * Runs the record trial through trySeeds with its own case file.
 */
import { runRecordTrial } from './recordTrial';
import { trySeeds } from './trySeeds';

trySeeds('keptRecordCases.json', 20, runRecordTrial);
