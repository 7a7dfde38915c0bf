/*
 * Tells the teacher that the chosen session already has a sheet, and offers to open it or to take
 * it up again on another day. The sheet is found from the form's state and the known sheets;
 * takenUpAgain then works out which sheets move and to which days. Taking up saves those moves one
 * after the other and ends by opening the sheet.
 */
import { FileText } from 'lucide';
import { useApp } from '../../../app';
import { formatShortDate, frenchDayInYear } from '../../../core/days';
import { saveSheetCorrections } from '../../../data/client/sheets';
import { routes } from '../../../routes';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';
import { dayOfSheet, sheetCopies, sheetList } from '../../sheetCopies';
import { storedSheet } from '../../sheets';
import type { SheetFormState } from '../form/SheetGeneratorForm';
import { knownSheet } from '../knownSheet';
import type { KnownSheets } from '../lessonSheets';
import { takenUpAgain, type MovedSheet } from '../takenUpAgain';

/**
 * The session has its sheet already: a lesson that was not held, or whose day was closed since, is taken up again with all
 * that was corrected in it.
 */
export function KnownSheetNotice({ state, known }: { state: SheetFormState; known: KnownSheets }) {
  const app = useApp();
  const list = app.service(sheetList);
  const sheet = knownSheet(state, known.sheets, known.schoolClass);
  const id = sheet?.id;
  if (!id) return null;
  const day = dayOfSheet(sheet);
  // A sheet may move if it has no day, if its day is today or past, or if the timetable has that
  // day closed. One planned for a later open day stays where it is.
  const mayMove = !day || day <= app.platform.clock.today() || known.timetable.closedBy(day) !== undefined;
  const moves = mayMove ? takenUpAgain(state, known, sheet) : [];
  // The first move gives the new day on the button, the others are only counted: three moves give
  // the message two following sheets.
  const [again, ...following] = moves;
  const open = async () => {
    await app.navigator.open(routes.sheet, { source: storedSheet(app, id) });
    void list.refresh();
  };
  const takeUp = async () => {
    const device = await app.identity.getDeviceId();
    // The last one first: where the network fails in between, two lessons never have one day.
    for (const { sheet: moved, day: date } of moves.toReversed()) {
      // Only the date of the header is sent as a correction.
      const corrections = { en_tete: { Date: formatShortDate(date) } };
      // Each save is awaited before the next begins. A failure leaves the loop, so the sheets not
      // yet reached keep their day and the sheet is not opened.
      await saveSheetCorrections(app.requests, device, moved.id!, { corrections });
      // Comes after the save, so a copy is outdated only once its new date was accepted.
      app.service(sheetCopies).outdate(moved.id!);
    }
    await open();
  };
  return (
    <NoticeCard
      tone="neutre"
      icon={FileText}
      message={`Cette séance a déjà sa fiche${day ? `, du ${frenchDayInYear(day)}` : ''}.${followingText(following)}`}
      action={
        <>
          {again && again.day !== day && (
            <TextButton look="outlined" label={`La reprendre le ${formatShortDate(again.day)}`} onTap={takeUp} />
          )}
          <TextButton label="Ouvrir la fiche" onTap={open} />
        </>
      }
      testId="fiche_deja_faite"
    />
  );
}

function followingText({ length }: readonly MovedSheet[]): string {
  if (length === 0) return '';
  const moved = length > 1 ? `les ${length} fiches suivantes sont décalées` : 'la fiche suivante est décalée';
  return ` Si vous la reprenez, ${moved} d'un cours.`;
}
