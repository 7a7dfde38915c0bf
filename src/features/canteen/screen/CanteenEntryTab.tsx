/*
 * The entry tab: a list of days to edit, with the month's totals and the sum in words below. Edits
 * go through book.changeMonth, which receives only the fields that change; the new month and its
 * result then come back as props. Rows and result.dayResults are matched by position, so they must
 * come from the same state of the month. Deleting a day also offers an undo, which goes through
 * book.change because another month may be open by then.
 */
import { Plus } from 'lucide';
import { useCallback } from 'react';
import { BigButton } from '../../../ui/BigButton';
import { useRoute } from '../../../ui/navigator';
import type { CanteenDay } from '../report/canteenReport';
import { formatCanteenNumber } from '../report/figures';
import { dayToAdd, withDateOf, withDayBack, withDays } from '../report/months';
import { fundsInWords } from '../report/reportExport';
import { CanteenDayRow } from './CanteenDayRow';
import type { CanteenTabProps } from './canteenBook';
import { CanteenKeyFigures } from './CanteenKeyFigures';
import { CanteenSection } from './CanteenSection';

/** « Saisie »: who ate on each day. */
export function CanteenEntryTab({ book, report, month, result }: CanteenTabProps) {
  const { change: changeReport, changeMonth } = book;
  const { current } = report;
  const { showTimedMessage } = useRoute();
  // Kept stable between draws, since a new function each time would make every memoised row draw
  // again.
  const change = useCallback(
    (day: CanteenDay, changes: Partial<CanteenDay> | undefined) => {
      // Set inside the function given to changeMonth and read right after it, so changeMonth has
      // to run that function before returning.
      let place = 0;
      changeMonth((month) => {
        const { jours } = month;
        place = jours.indexOf(day);
        if (place < 0) return {}; // its row is about to be drawn anew
        // A new date can move the day or meet one already listed, so it goes through withDateOf
        // and withDays. A new count only replaces the day at its place.
        if (changes?.date) return withDays(month, withDateOf(jours, day, changes.date));
        return changes
          ? { jours: jours.with(place, { ...day, ...changes }) }
          : withDays(month, jours.toSpliced(place, 1));
      });
      // Only a deletion that really found its day goes on to the undo message.
      if (changes || place < 0) return;
      // current is the month of the deletion, held by this closure, so the day returns there even
      // after the user has opened another month.
      const putBack = () =>
        changeReport((known) => {
          const shown = known.months[current]!;
          // Works on the days as they are now, so changes made since the deletion are kept; place
          // tells withDayBack where the day stood.
          const month = { ...shown, ...withDays(shown, withDayBack(shown.jours, place, day)) };
          return { ...known, months: { ...known.months, [current]: month } };
        });
      showTimedMessage('Jour supprimé.', {
        label: 'Annuler',
        run: putBack,
        undone: 'Ce jour est de nouveau dans la liste.',
        several: (count) => `${count} jours supprimés.`,
      });
    },
    [changeMonth, changeReport, current, showTimedMessage],
  );
  const addDay = () => {
    const date = dayToAdd(month.jours, current, book.isDayOff);
    if (!date) return showTimedMessage('Tous les jours de ce mois sont déjà dans la liste.');
    // The new day starts without a count and is added at the end of the list; the export sorts by
    // date on its own.
    changeMonth(({ jours }) => ({ jours: [...jours, { date, t: null }] }));
  };
  const funds = formatCanteenNumber(result.funds);
  return (
    <>
      <CanteenSection
        title="Tableau 1 · Contributions communautaires"
        subtitle="Une ligne par jour de classe. Laissez les rationnaires vides si la cantine est fermée. Le plat du jour suit le cycle haricot / poisson."
      >
        {month.jours.map((day, index) => (
          <CanteenDayRow
            key={index}
            day={day}
            month={report.current}
            onChange={change}
            {...result.dayResults[index]!}
          />
        ))}
        <BigButton secondary icon={Plus} label="Ajouter un jour" onTap={addDay} testId="cantine_ajouter_jour" />
      </CanteenSection>
      <CanteenSection>
        <CanteenKeyFigures
          figures={[
            [String(result.schoolDays), "jours de fonctionnement de l'école"],
            [String(result.canteenDays), 'jours de fonctionnement de la cantine'],
            [formatCanteenNumber(result.meals), 'total des repas servis'],
            [funds, 'total fonds (FCFA)'],
          ]}
        />
        <p className="emphasis" data-testid="cantine_somme_lettres">
          <strong>Somme versée à l'IEP&nbsp;: </strong>
          {`${funds}\u00A0F, soit ${fundsInWords(result.funds)}.`}
        </p>
      </CanteenSection>
    </>
  );
}
