export { fetchSheets, sheetList } from './list/sheetList';
