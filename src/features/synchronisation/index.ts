export { confirmGivingUp } from './confirmGivingUp';
export { DataStateIndicators } from './DataStateIndicators';
export { dataStates, type ResultProvenance } from './dataState';
export { SyncStatusRow } from './SyncStatusRow';
export { useSyncStatus } from './useSyncStatus';
