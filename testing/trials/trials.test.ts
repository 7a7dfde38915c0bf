/*
 * Registers a test for each kept case, then for each fresh seed.
 */
import { runTrial } from './trial';
import { trySeeds } from './trySeeds';

trySeeds('keptCases.json', 50, runTrial);
