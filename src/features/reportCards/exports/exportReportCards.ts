/*
 * Makes one PDF with a card for each pupil. Loading of fresh marks and preparing the builder start
 * at once and go on while the teacher answers two questions. The work itself waits for those
 * marks, reads the class and builds the file; it is handed to `withFreshData` along with the text
 * for other failures.
 */
import { withDe } from '../../../core/frenchWords';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { AppError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import type { PupilRecord } from '../../../data/records';
import { askDocumentSignatures } from '../../documents';
import type { ReportCardsDocument } from '../documentData';
import { fullNameOf } from '../pupilIdentity';
import { chooseCardsPerSheet } from './choosers';
import { printableClass, type PrintableClass } from './classData';
import { bringUpToDate } from './bringUpToDate';
import { fileNameOf, type ExportedResults } from './wantedResults';
import { withFreshData } from './withFreshData';

/** The report cards of every pupil of a class in one PDF. Nothing where the teacher left or it could not be made. */
export async function exportReportCards(app: App, schoolClass: ActiveClass): Promise<ExportedResults | undefined> {
  // Begun here and awaited in `work`. If the teacher leaves at a question, a failed load does no
  // harm, since `bringUpToDate` catches it.
  const upToDate = bringUpToDate(app, schoolClass);
  app.documents.prepare('reportCardsPdf');
  const perSheet = await chooseCardsPerSheet(app.navigator);
  if (!perSheet) return undefined;
  const signatories = await askDocumentSignatures(app, {
    kind: 'releve',
    classId: schoolClass.classId,
    note: 'Le visa des parents est toujours imprimé.',
  });
  if (!signatories) return undefined;
  const otherFailure = (failure: unknown) => `Impossible de préparer les bulletins. ${networkErrorMessage(failure)}`;
  // A function, so that each run asks for the age of the marks and reads the class again instead
  // of reusing an earlier state.
  const work = async () => {
    const printable = await printableClass(app, schoolClass, { kind: 'releveEleve' }, await upToDate(), signatories);
    const bytes = await app.documents.build('reportCardsPdf', { ...cardsOf(printable), perSheet });
    const { name, schoolYear } = schoolClass;
    // Gives names such as `Bulletins_CM1_A_4_par_feuille.pdf`.
    const file = { name: fileNameOf(['Bulletins', name, String(perSheet), 'par_feuille'], 'PDF'), bytes };
    const shareText = `Bulletins — ${name} (${schoolYear})`;
    return { file, after: { subFolder: 'releves', shareText, note: printable.notice } };
  };
  return withFreshData(app, schoolClass, otherFailure, work, 'Préparation des bulletins de la classe…');
}

/**
 * Cards follow the order of `pupils`. One pupil without a transcript stops the whole document and
 * is named in the error, so that no card goes missing unnoticed.
 */
function cardsOf({ head, pupils, calculator }: PrintableClass): Omit<ReportCardsDocument, 'perSheet'> {
  const card = (pupil: PupilRecord) => {
    const transcript = calculator.transcript(pupil.student_id);
    if (transcript) return { pupil, transcript };
    throw new AppError(
      `Le bulletin ${withDe(fullNameOf(pupil))} ne peut pas être préparé. Vérifiez la classe et les notes saisies.`,
    );
  };
  return { head, cards: pupils.map(card) };
}
