import { makeResultsFile } from '../direction/classDocuments';
import { makeTableFile } from '../direction/tableFile';
import { makePrintedFile } from '../printing/printedFile';
import { readPupilList } from '../pupilImport/readPupilList';
import { makeSheetFile } from '../sheets/sheetFile';
import { countSubjectPages, makeSubjectFile } from '../subjects/subjectFile';

/** What may take seconds. Each is a function of plain data, so that it can run in another thread. */
export const jobs = {
  countSubjectPages,
  makePrintedFile,
  makeResultsFile,
  makeSheetFile,
  makeSubjectFile,
  makeTableFile,
  readPupilList,
};
