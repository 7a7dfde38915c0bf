import type { Day } from '../../src/core/clock';
import { readPupils, type ReadPupils } from './readPupils';
import { readWorkbook } from './workbook';

/** The pupils of a class list, from the bytes of a spreadsheet. */
export const readPupilList = (bytes: Uint8Array, sheetName: string | null, today: Day): ReadPupils =>
  readPupils(readWorkbook(bytes), sheetName, today);
