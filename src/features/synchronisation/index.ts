export { DataStateIndicators } from './DataStateIndicators';
export { staleResultsText, type Provenance } from './dataState';
export { SyncStatusRow } from './SyncStatusRow';
