import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { ClassStatistics } from '../../../core/classResults';
import { keepLateDocument } from '../../documents';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { teacherProfile } from '../../../data/teacherProfile';
import { fileNameOf, type ExportedResults } from './wantedResults';

/** The statistics that a screen shows, as a PDF; nothing where it could not be made, which is told. */
export async function exportClassStatistics(
  app: App,
  { name, schoolName, schoolYear }: ActiveClass,
  statistics: ClassStatistics,
): Promise<ExportedResults | undefined> {
  const { drena, iepp, fullName } = app.service(teacherProfile).currentTeacherProfile.value;
  const titre = `Statistiques de la classe — ${name}`;
  const make = async () => {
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
    });
    return {
      file: { name: fileNameOf(['Statistiques', name], 'PDF'), bytes },
      after: {
        subFolder: 'resultats',
        shareText: `Statistiques de la classe ${name}`,
        direction: { categorie: 'statistiques', titre, reference: name, annee_scolaire: schoolYear },
      },
    };
  };
  try {
    return await runWithProgress(app.navigator, make, {
      late: ({ file, after }) => keepLateDocument(app, file, after),
    });
  } catch (failure) {
    console.warn(failure);
    app.navigator.showTimedMessage('Impossible de produire le document. Réessayez.');
    return undefined;
  }
}
