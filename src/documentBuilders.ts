/*
 * Maps each document name to a function that imports its builder's module on demand and hands back
 * the builder itself, not a finished document. Nothing is loaded until an entry is called, so
 * making one document doesn't pull in the code of the others. A later call finds the module
 * already loaded, and a failed import rejects the promise of whoever asked.
 */
import type { BuilderList } from './documents/documents';

/**
 * Every document by name, with the builder that makes it. Only the documents worker runs this list; the rest of the
 * application reads its types, so that `app.documents.build(name, data)` is checked.
 */
export const documentBuilders = {
  // The brackets matter: the import must be awaited before the builder is read from the module,
  // since the promise itself has no such property.
  classListPdf: async () => (await import('./features/classList/classListPdf')).classListPdf,
  classListDocx: async () => (await import('./features/classList/classListDocx')).classListDocx,
  // The key is what callers pass as the name, and the export may be called otherwise, as here.
  // Renaming the export touches this line alone; renaming the key touches every caller.
  classRecapPdf: async () => (await import('./features/classSummary/classRecapPdf')).buildClassRecapPdf,
  classRecapDocx: async () => (await import('./features/classSummary/classRecapDocx')).classRecapDocx,
  epsGroupsPdf: async () => (await import('./features/epsGroups/document/epsGroupsPdf')).buildEpsGroupsPdf,
  epsGroupsDocx: async () => (await import('./features/epsGroups/document/epsGroupsDocx')).buildEpsGroupsDocx,
  distributionPdf: async () =>
    (await import('./features/distribution/document/distributionPdf')).writeMonthlyDistributionPdf,
  distributionDocx: async () =>
    (await import('./features/distribution/document/distributionDocx')).buildMonthlyDistributionDocx,
  journalPdf: async () => (await import('./features/journal/document/journalPdf')).buildJournalPdf,
  journalDocx: async () => (await import('./features/journal/document/journalDocx')).buildJournalDocx,
  // Three formats, three modules: asking for the spreadsheet doesn't import the Word or the PDF
  // builder.
  canteenReportXlsx: async () => (await import('./features/canteen/document/reportXlsx')).writeCanteenReportXlsx,
  canteenReportDocx: async () => (await import('./features/canteen/document/reportDocx')).writeCanteenReportDocx,
  canteenReportPdf: async () => (await import('./features/canteen/document/reportPdf')).writeCanteenReportPdf,
  monthlyReportPdf: async () => (await import('./features/monthlyReport/document/reportPdf')).writeMonthlyReportPdf,
  // The canteen has a module called `reportDocx` as well; only the folder in the path tells them
  // apart, so check it when copying a line.
  monthlyReportDocx: async () => (await import('./features/monthlyReport/document/reportDocx')).writeReportDocx,
  transcriptPdf: async () => (await import('./features/reportCards/transcriptPdf')).transcriptPdf,
  evaluationPdf: async () => (await import('./features/reportCards/evaluationPdf')).evaluationPdf,
  pupilResultPdf: async () => (await import('./features/reportCards/pupilResultPdf')).pupilResultPdf,
  synthesisPdf: async () => (await import('./features/reportCards/synthesisPdf')).synthesisPdf,
  reportCardsPdf: async () => (await import('./features/reportCards/reportCardsPdf')).reportCardsPdf,
  // The Word builders of the report cards lie in a `word` folder of their own, beside their PDF
  // counterparts. Report cards and statistics have no Word entry.
  transcriptDocx: async () => (await import('./features/reportCards/word/transcriptDocx')).transcriptDocx,
  evaluationDocx: async () => (await import('./features/reportCards/word/evaluationDocx')).evaluationDocx,
  pupilResultDocx: async () => (await import('./features/reportCards/word/pupilResultDocx')).pupilResultDocx,
  synthesisDocx: async () => (await import('./features/reportCards/word/synthesisDocx')).synthesisDocx,
  statisticsPdf: async () => (await import('./features/reportCards/statisticsPdf')).buildClassStatisticsPdf,
  registerPdf: async () => (await import('./features/register/document/registerPdf')).registerPdf,
  studyPdf: async () => (await import('./features/supervisedStudy/studyPdf')).buildStudyPdf,
  studyDocx: async () => (await import('./features/supervisedStudy/studyDocx')).buildStudyDocx,
  sheetPdf: async () => (await import('./features/sheets/documents/sheetPdf')).sheetPdf,
  sheetDocx: async () => (await import('./features/sheets/documents/sheetDocx')).sheetDocx,
  activityPdf: async () => (await import('./features/remediation/activities/activityPdf')).buildActivitySheetPdf,
  sessionPlanPdf: async () =>
    (await import('./features/remediation/plan/document/buildSessionPlanPdf')).buildSessionPlanPdf,
  kindergartenPdf: async () => (await import('./features/kindergarten/documents/tablePdf')).writeKindergartenPdf,
  kindergartenDocx: async () => (await import('./features/kindergarten/documents/tableDocx')).writeKindergartenDocx,
  // `satisfies` below checks the entries against `BuilderList` without widening them, so that each
  // name keeps the data type of its own builder.
  pupilSheetPdf: async () =>
    (await import('./features/kindergarten/preparing/pupilSheets/pupilSheetPdf')).pupilSheetPdf,
} satisfies BuilderList;
