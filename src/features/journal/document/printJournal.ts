/*
 * Prints the journal that the teacher has on screen, as PDF or Word. The draft is first fixed as a
 * week, and that one week gives the file name, the title for the direction, the comparison for the
 * visa and the content. `makeOfferedDocument` receives the building as a callback, together with
 * the handlers for being busy and for having kept the file.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { twoDigits } from '../../../core/days';
import type { PrimaryLevel } from '../../../core/levels';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import { makeOfferedDocument } from '../../documents';
import { plannedWeeks } from '../../programme';
import { visaTextIfUnchanged, type JournalSubmission } from '../direction/submission';
import { buildJournalWeekColumns, type JournalDraft } from '../draft';
import { preparedYearOf } from '../yearOfWeek';

interface PrintedDraft {
  readonly draft: JournalDraft;
  readonly schoolClass: ActiveClass;
  readonly level: PrimaryLevel;
  readonly format: 'pdf' | 'docx';
  readonly sent: JournalSubmission | undefined;
  readonly onBusy: (busy: boolean) => void;
  readonly onKept: () => void;
}

/** The week as a document; the next opening of the journal proposes the week after it. */
export async function printJournal(
  app: App,
  route: RouteInside,
  { draft, schoolClass, level, format, sent, onBusy, onKept }: PrintedDraft,
): Promise<void> {
  const week = buildJournalWeekColumns(draft, level);
  // The file name pads the week and `part` does not: week 7 gives `S07` in one and `S7` in the
  // other.
  await makeOfferedDocument(app, route, {
    name: `Journal_${level}_S${twoDigits(week.week)}.${format}`,
    onBusy,
    onKept,
    direction: {
      categorie: 'journal_classe',
      titre: `Journal de classe — semaine ${week.week} (${level})`,
      part: `S${week.week}`,
      schoolClass,
    },
    async make() {
      // Only the PDF can carry the visa; the Word file gets the bare week.
      const bytes =
        format === 'pdf'
          ? await app.documents.build('journalPdf', { week, visa: visaTextIfUnchanged(sent, week) })
          : await app.documents.build('journalDocx', week);
      const schoolYear = preparedYearOf(app, schoolClass, week.week);
      // Reached only once the file is built, so a failed build doesn't move the journal on. The
      // bytes don't wait for it.
      void app.service(plannedWeeks).keep('journal', { ...schoolClass, schoolYear }, week.week);
      return bytes;
    },
  });
}
