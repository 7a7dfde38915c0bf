import type { Route } from '../http/route';
import { classExportRoutes } from './classExports';
import { classRoutes } from './classes';
import { curriculaRoutes } from './curricula';
import { deviceRoutes } from './devices';
import { directionRoutes } from './direction';
import { directorAttachmentRoutes } from './directorAttachments';
import { directorClassRoutes } from './directorClasses';
import { directorExportRoutes } from './directorExports';
import { directorJournalRoutes } from './directorJournals';
import { directorRoleRoutes } from './directorRole';
import { directorStaffRoutes } from './directorStaff';
import { generationRoutes } from './generation';
import { exerciseRoutes } from './exercises';
import { kindergartenSheetRoutes } from './kindergartenSheets';
import { linkRoutes } from './links';
import { markRoutes } from './marks';
import { moduleRecordRoutes } from './moduleRecords';
import { monthlyReportRoutes } from './monthlyReports';
import { newsRoutes } from './news';
import { operationRoutes } from './operations';
import { profileRoutes } from './profile';
import { pupilImportRoutes } from './pupilImport';
import { pupilRoutes } from './pupils';
import { referralRoutes } from './referral';
import { resultExportRoutes } from './resultExports';
import { resultsRoutes } from './results';
import { reviewRoutes } from './reviews';
import { schoolRoutes } from './schools';
import { schoolSnapshotRoutes } from './schoolSnapshot';
import { sessionRoutes } from './session';
import { settingsRoutes } from './settings';
import { sheetPictureRoutes } from './sheetPictures';
import { sheetRoutes } from './sheets';
import { subjectRoutes } from './subjects';
import { supportRoutes } from './support';
import { trainingRoutes } from './training';
import { trashRoutes } from './trash';

/** Every route of the backend: a file for each subject, its table on top. */
export const routes: readonly Route[] = [
  ...deviceRoutes,
  ...sessionRoutes,
  ...linkRoutes,
  ...profileRoutes,
  ...schoolRoutes,
  ...schoolSnapshotRoutes,
  ...classRoutes,
  ...classExportRoutes,
  ...pupilRoutes,
  ...pupilImportRoutes,
  ...markRoutes,
  ...resultsRoutes,
  ...resultExportRoutes,
  ...operationRoutes,
  ...moduleRecordRoutes,
  ...generationRoutes,
  ...kindergartenSheetRoutes,
  ...sheetRoutes,
  ...sheetPictureRoutes,
  ...trashRoutes,
  ...directorRoleRoutes,
  ...directorAttachmentRoutes,
  ...directorClassRoutes,
  ...directorExportRoutes,
  ...directorStaffRoutes,
  ...directorJournalRoutes,
  ...directionRoutes,
  ...monthlyReportRoutes,
  ...settingsRoutes,
  ...curriculaRoutes,
  ...newsRoutes,
  ...supportRoutes,
  ...referralRoutes,
  ...reviewRoutes,
  ...exerciseRoutes,
  ...subjectRoutes,
  ...trainingRoutes,
];
