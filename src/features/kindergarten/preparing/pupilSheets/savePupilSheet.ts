import { showFileCreatedSheet } from '../../../documents';
import { kindergartenFileName } from '../../documents/exportKindergartenDocument';
import type { KindergartenHome } from '../../home/KindergartenHome';
import { sourceTitle } from '../../programme/sourceText';

/** Makes the pupils' sheet that a session names, and offers to open or share it. */
export async function savePupilSheet(home: KindergartenHome, asset: string): Promise<void> {
  const { app } = home;
  const { programme, section, discipline, lessonId } = home.state.value;
  const lesson = programme?.lessonsOfSectionDiscipline(section, discipline).find(({ id }) => id === lessonId);
  const title = sourceTitle(lesson?.titre_source) || 'evaluation';
  // the programme names a file; what it shows is drawn here
  const sheet = asset.slice(asset.lastIndexOf('/') + 1).replace(/\.pdf$/, '');
  const bytes = await home.runBusy(() => app.documents.build('pupilSheetPdf', sheet));
  if (!bytes || !home.isShown()) return;
  const name = kindergartenFileName(`Feuille eleve ${section} ${title}`, 'pdf');
  await showFileCreatedSheet(app, { name, bytes }, { subFolder: 'maternelle' });
}
