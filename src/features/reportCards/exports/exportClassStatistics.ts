/*
 * Puts statistics that the caller already has into a PDF, without calculating from marks again.
 * The work runs under a progress dialog and gives the file together with what the next step needs
 * to share or send it. A document handed to the `late` callback is kept with those same options.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { ClassStatistics } from '../../../core/classResults';
import { formatDateWithTime } from '../../../core/days';
import { account } from '../../account';
import { keepLateDocument, type FileCreatedOptions } from '../../documents';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { teacherProfile } from '../../../data/teacherProfile';
import { fileNameOf, type ExportedResults } from './wantedResults';

/**
 * The statistics that a screen shows, as a PDF; nothing where it could not be made, which is told. `fromPhone`: they are
 * not the backend's answer of this moment.
 */
export async function exportClassStatistics(
  app: App,
  schoolClass: ActiveClass,
  statistics: ClassStatistics,
  fromPhone: boolean,
): Promise<ExportedResults | undefined> {
  const { classId, name, schoolName, schoolYear } = schoolClass;
  const { drena, iepp, fullName } = app.service(teacherProfile).currentTeacherProfile.value;
  const titre = `Statistiques de la classe — ${name}`;
  const make = async () => {
    // A date is looked up only where the figures may be behind another phone's changes; otherwise
    // the document carries none.
    const mayDiffer = fromPhone && app.service(account).hasOtherPhones();
    const store = mayDiffer ? await app.api.getMainStore() : undefined;
    // Class and year are joined in the key, so it must be spelled as where the sync is recorded.
    // No store or no sync gives undefined, and `marksFrom` is then left out.
    const marksDate = await store?.lastSyncOf(`notes:${classId}|${schoolYear}`);
    const after: FileCreatedOptions = {
      subFolder: 'resultats',
      shareText: `Statistiques de la classe ${name}`,
      direction: { categorie: 'statistiques', titre, schoolClass },
    };
    const bytes = await app.documents.build('statisticsPdf', {
      drena,
      iepp,
      schoolName,
      className: name,
      schoolYear,
      teacher: fullName,
      base: statistics.base_moyenne,
      statistics,
      today: app.platform.clock.today(),
      ...(marksDate && { marksFrom: formatDateWithTime(marksDate) }),
    });
    return { file: { name: fileNameOf(['Statistiques', name], 'PDF'), bytes }, after };
  };
  try {
    // The `await` matters: a promise returned without it would reject outside this `try`, and the
    // teacher would get no message.
    return await runWithProgress(app.navigator, make, {
      late: ({ file, after }) => keepLateDocument(app, file, after),
    });
  } catch (failure) {
    console.warn(failure);
    app.navigator.showTimedMessage('Impossible de produire le document. Réessayez.');
    return undefined;
  }
}
