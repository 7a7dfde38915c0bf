export { DataStateIndicators } from './DataStateIndicators';
export { dataStates, staleResultsText, type Provenance } from './dataState';
export { SyncStatusRow } from './SyncStatusRow';
export { useSyncStatus } from './useSyncStatus';
