/*
 * Carries a teacher's request for a printed month from the signature question to the finished
 * file. The signatories are asked first, with a warning about calls begun but not validated; then
 * the header is assembled, the print model built from a copy of the register, and the PDF made and
 * offered in a sheet. That last sheet tells how many days had no call. Failures after the question
 * end as a timed message on the route.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { shortDayMonth, type YearMonth } from '../../../core/days';
import { AppError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { inFileName } from '../../../documents/fileNames';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import { account } from '../../account';
import { askDocumentSignatures, showFileCreatedSheet } from '../../documents';
import { besideName } from '../../pupils';
import { teacherProfile } from '../../../data/teacherProfile';
import type { AttendanceRegister } from '../../../data/attendanceRegister';
import { callOn } from '../registerModel';
import { registerClassDaysOfMonth } from '../registerYear';
import { callsStayText } from '../wording';
import { buildRegisterPrintModel, missingCalls } from './printModel';
import type { RegisterDocumentHeader } from './registerDocument';

interface PrintedMonth {
  readonly schoolClass: ActiveClass;
  readonly register: AttendanceRegister;
  /**
   * Pupil id to the text that tells pupils of the same name apart; pupils without a namesake may
   * be absent from it.
   */
  readonly namesakes: ReadonlyMap<string, string>;
  readonly month: YearMonth;
}

/** Asks who signs, makes the month's register and offers to open it. */
export async function printRegisterMonth(
  app: App,
  { schoolClass, register, namesakes, month }: PrintedMonth,
  route: RouteInside,
): Promise<void> {
  // Not awaited: the preparation runs alongside the question, so the teacher does not wait for it.
  app.documents.prepare('registerPdf'); // while the teacher says who signs
  const signatories = await askDocumentSignatures(app, {
    ...{ kind: 'registre', classId: schoolClass.classId },
    note: begunText(register, month),
  });
  // Stops without a message when no signatories come back, or when the screen was left during the
  // question. Otherwise a sheet could open over another screen.
  if (!signatories || !app.navigator.isOpen(route.id)) return;
  const teacher = app.service(teacherProfile).currentTeacherProfile.value;
  // School name and school year come from the class, and from the teacher's profile where the
  // class has only blanks. Texts are not shortened here; the drawing code does that.
  const header: RegisterDocumentHeader = {
    iepp: teacher.iepp,
    sector: teacher.pedagogicalSector,
    school: schoolClass.schoolName.trim() || teacher.school,
    className: schoolClass.name,
    teacher: teacher.fullName,
    schoolYear: schoolClass.schoolYear.trim() || teacher.schoolYear,
    signatories: signatories.map(({ title, name }) => ({ title, name })),
  };
  // The signature question lies outside this block, so a failure there goes to the caller.
  try {
    const pupils = Array.from(register.pupils, ([id, pupil]) => {
      // The distinguishing text is added to a copied pupil, leaving the register on screen
      // untouched. Ids stay the same, because absences and figures are found by them.
      return [id, { ...pupil, name: pupil.name + besideName(namesakes.get(id)) }] as const;
    });
    // Today is read after the question has been answered; it separates days without a call from
    // days still to come.
    const model = buildRegisterPrintModel({ ...register, pupils: new Map(pupils) }, month, app.platform.clock.today());
    const bytes = await app.documents.build('registerPdf', { model, header });
    const name = `${inFileName(`registre_${schoolClass.name}_${month}`)}.pdf`;
    await showFileCreatedSheet(
      app,
      { name, bytes },
      {
        subFolder: 'registres',
        note: missingText(missingCalls(model).length, app.service(account).hasOtherPhones()),
      },
    );
  } catch (failure) {
    // An `AppError` has its own wording, for example when the month is excluded from the register;
    // anything else gets the general sentence.
    route.showTimedMessage(
      failure instanceof AppError ? networkErrorMessage(failure) : 'Impossible de préparer le registre imprimable.',
    );
  }
}

/** The days on which somebody may not have been called are named beforehand: they may still be corrected. */
function begunText(register: AttendanceRegister, month: YearMonth): string | undefined {
  // Closed days are left out first: an unvalidated call on a holiday has no effect on the figures.
  const open = registerClassDaysOfMonth(month).filter((day) => !register.closedDays.has(day));
  const days = open.filter((day) => callOn(register, day) === 'commencé');
  if (days.length === 0) return undefined;
  return `Appel non validé : ${days.map(shortDayMonth).join(', ')}. Les élèves sans absence notée y comptent comme présents.`;
}

/**
 * Takes the number of `nonRenseigne` days of the printed model. The sentence about calls staying
 * on their phone is added only if some are missing and the account has other phones.
 */
function missingText(days: number, hasOtherPhones: boolean): string | undefined {
  if (days === 0) return undefined;
  const text =
    days === 1
      ? '1 jour sans appel enregistré : imprimé « non renseigné » et exclu des calculs.'
      : `${days} jours sans appel enregistré : imprimés « non renseignés » et exclus des calculs.`;
  return hasOtherPhones ? `${text} ${callsStayText}` : text;
}
