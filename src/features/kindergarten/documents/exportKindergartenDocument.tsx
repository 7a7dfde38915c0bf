/*
 * Takes a table that a kindergarten screen has put together through to a finished file: format,
 * signatures, building, then the sheet that offers the file. Each step can end the export without
 * a message from here, when the teacher closes a sheet or has left the screen meanwhile. The
 * caller gives only what is particular to its table; school, class and teacher are filled in from
 * the state of the home and the teacher's profile.
 */
import { FileText, FileType } from 'lucide';
import type { Signatory } from '../../../documents/signatories';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { askDocumentSignatures, showFileCreatedSheet, type SignatureKind } from '../../documents';
import { teacherProfile } from '../../../data/teacherProfile';
import { classDisplayName } from '../../schools';
import type { KindergartenHome } from '../home/KindergartenHome';
import type { KindergartenTableDocument } from './tableDocument';

export type TableContent = Pick<
  KindergartenTableDocument,
  'title' | 'subtitle' | 'sections' | 'landscape' | 'sectionPerPage'
>;

/** Asks the format and who signs, makes the document, and offers to open or share it. */
export async function exportKindergartenDocument(
  home: KindergartenHome,
  kind: SignatureKind,
  baseName: string,
  content: TableContent,
): Promise<void> {
  const { app } = home;
  const format = await app.navigator.show<'pdf' | 'docx'>(<FormatSheet />);
  if (!format) return;
  const builder = format === 'pdf' ? 'kindergartenPdf' : 'kindergartenDocx';
  app.documents.prepare(builder); // while the teacher says who signs
  const signatories = await askDocumentSignatures(app, {
    kind,
    classId: home.state.value.current?.record.classroom_id,
  });
  // Asking takes as long as the teacher likes, so the screen may be gone by now. The same check
  // follows the building, so that no sheet opens over another screen.
  if (!signatories || !home.isShown()) return;
  // The document is put together inside the callback, after the questions, and so takes the class
  // and profile as they are at that moment.
  const bytes = await home.runBusy(() =>
    app.documents.build(builder, buildKindergartenDocument(home, content, signatories)),
  );
  if (!bytes || !home.isShown()) return;
  await showFileCreatedSheet(app, { name: kindergartenFileName(baseName, format), bytes }, { subFolder: 'maternelle' });
}

function buildKindergartenDocument(
  home: KindergartenHome,
  content: TableContent,
  signatories: readonly Signatory[],
): KindergartenTableDocument {
  const { current, section } = home.state.value;
  const teacher = home.app.service(teacherProfile).currentTeacherProfile.value;
  // What the class record says wins over the teacher's profile. The || also passes over empty
  // text, so a class with an empty schoolName gets the school of the profile.
  return {
    ...content,
    drena: teacher.drena,
    iepp: teacher.iepp,
    school: current?.schoolName || teacher.school,
    className: (current && classDisplayName(current)) || section,
    schoolYear: current?.schoolYear || teacher.schoolYear,
    teacher: teacher.fullName,
    signatories: signatories.map(({ title, name }) => ({ title, name })),
  };
}

/**
 * Runs of other characters become one underscore, and then runs of underscores shrink to one: «
 * N'Guessan  Élodie__Ama » gives N_Guessan_Élodie_Ama. Accented letters from À to ÿ stay.
 */
export const kindergartenFileName = (baseName: string, extension: string): string =>
  `${baseName.replace(/[^A-Za-z0-9À-ÿ_-]+/g, '_').replace(/_+/g, '_')}.${extension}`;

/**
 * The value given to close is what the show call of the export receives; a sheet left without a
 * choice gives none, and the export stops.
 */
function FormatSheet() {
  const { close } = useRoute();
  return (
    <Sheet title="Format du document">
      <SheetAction icon={FileText} label="PDF" testId="format_pdf" onTap={() => close('pdf')} />
      <SheetAction icon={FileType} label="Word" testId="format_word" onTap={() => close('docx')} />
    </Sheet>
  );
}
