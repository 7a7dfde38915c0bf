/*
 * Draws one pupil's line of the month grid: photo, name and rate, then a cell for each class day.
 * The days come from `weeks` and the pupil's states from `row.semaines`, matched by position. The
 * memo comparison takes rows of equal content as equal, because a change in the register builds
 * new row objects for everybody. `edit` and `justify` are left out of it, so new callbacks alone
 * do not redraw a row.
 */
import { memo } from 'react';
import { weekdayShortDate } from '../../../core/days';
import { capitaliseAllCapsName } from '../../../core/names';
import { PupilPhoto } from '../../pupils';
import { AbsenceCell, type CellActions } from '../AbsenceCell';
import type { MonthGridCell, MonthGridRow, MonthGridWeek } from '../monthGrid';
import { PupilNameLabel } from '../PupilNameLabel';
import type { AbsenceKind } from '../registerModel';
import { kindLabels, rateText } from '../wording';
import css from './MonthRow.module.css';

interface MonthRowProps extends CellActions {
  row: MonthGridRow;
  weeks: readonly MonthGridWeek[];
  /** The days without a call, one after the other. */
  missing: string;
  /** The pupil is to be watched. */
  isLow: boolean;
  /** Another name begins in the same way: this one is shown whole. */
  isAlike: boolean;
}

/** One pupil's month. A change redraws the rows that it concerns: sixty of them hold more than a thousand cells. */
export const MonthRow = memo(
  function MonthRow({ row, weeks, missing, isLow, isAlike, edit, justify }: MonthRowProps) {
    const name = capitaliseAllCapsName(row.nom_prenoms);
    return (
      <div className={css.row}>
        <div className={css.pupil}>
          <PupilPhoto pupil={{ student_id: row.id, nom: row.nom_prenoms }} size={30} />
          <div className={css.texts} data-alike={isAlike || undefined}>
            <PupilNameLabel pupil={{ name: row.nom_prenoms, sex: row.sexe }} />
            <span className={css.rate} data-low={isLow || undefined}>
              {rateText(row.assiduite)}
            </span>
          </div>
        </div>
        {weeks.flatMap(({ jours }, week) =>
          jours.map(({ date, ferme }, index) => {
            // Both indexes hold because `buildRegisterMonthGrid` fills `semaines` from the same
            // weeks and days, in the same order. Weeks of another month would pair days with the
            // wrong cells.
            const cell = row.semaines[week]![index]!;
            // Closed days are settled before the cell is read, and days outside the class before
            // `kindOf`, which would otherwise turn both into "aucune", like a presence.
            if (ferme) return <Closed key={date} letter={ferme === 'ferie' ? 'F' : 'V'} />;
            if (cell.etat === 'hors_classe') return <Outside key={date} />;
            const kind = kindOf(cell);
            // `missing` is one text of dates set apart by spaces; as the dates have a fixed
            // length, `includes` matches whole days. A noted absence keeps its own label even on a
            // day without a call.
            const isUnknown = kind === 'aucune' && missing.includes(date);
            return (
              <AbsenceCell
                key={date}
                pupilId={row.id}
                day={date}
                kind={kind}
                justified={cell.etat === 'absent' && cell.justifiee}
                label={`${name}, ${weekdayShortDate(date)}, ${isUnknown ? 'sans appel' : kindLabels[kind].toLowerCase()}`}
                edit={edit}
                justify={justify}
              />
            );
          }),
        )}
      </div>
    );
  },
  (before, now) =>
    before.weeks === now.weeks &&
    before.missing === now.missing &&
    before.isLow === now.isLow &&
    before.isAlike === now.isAlike &&
    (before.row === now.row || JSON.stringify(before.row) === JSON.stringify(now.row)),
);

/**
 * Value 2 is a whole day, whatever the period. Value 1 with period "A" is the afternoon; with "M",
 * or with no period noted, it counts as the morning.
 */
const kindOf = (cell: MonthGridCell): AbsenceKind =>
  cell.etat !== 'absent' ? 'aucune' : cell.valeur === 2 ? 'journee' : cell.periode === 'A' ? 'apresMidi' : 'matin';

const Closed = ({ letter }: { letter: 'F' | 'V' }) => (
  <span className={css.closed} role="img" aria-label={letter === 'F' ? 'Férié' : 'Vacances'}>
    {letter}
  </span>
);
const Outside = () => <span className={css.outside} role="img" aria-label="Hors de la classe ce jour" />;
