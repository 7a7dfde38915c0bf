/*
 * Lists the pupils who are in the class on one day, each with an absence cell, and ends with the
 * state of that day's call. `whyNoCall` decides first: a reason from it replaces the whole list,
 * with a button to reopen a closed day that the year counts. Without a reason, pupils are filtered
 * by day and search text, and each row looks up its absence in the register. The search text
 * belongs to the caller and edits leave through `actions`, so the list itself changes nothing in
 * the register.
 */
import { Clock, CircleCheck, LockOpen, Search } from 'lucide';
import { memo, useEffect, useMemo, useRef } from 'react';
import type { Day } from '../../../core/clock';
import { isClassDay, weekday, weekdayNames } from '../../../core/days';
import { capitaliseAllCapsName } from '../../../core/names';
import { searchFor } from '../../../core/searchText';
import { SearchField } from '../../../ui/fields/SearchField';
import { useRows } from '../../../ui/lists/useRows';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { PupilPhoto } from '../../pupils';
import { AbsenceCell, type CellActions } from '../AbsenceCell';
import { isInClassOn, type AttendanceRegister, type RegisterPupil } from '../../../data/attendanceRegister';
import { PupilNameLabel } from '../PupilNameLabel';
import { absenceAt, absenceKindOf, callOn, pupilsNotCalled, type AbsenceKind } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import type { RegisterYear } from '../registerYear';
import { useLongPress } from '../useLongPress';
import { kindLabels, namesText } from '../wording';
import css from './DayPupilList.module.css';
import { AppIcon } from '../../../ui/icons/AppIcon';

/** Nothing while the search is closed. It stays through a look at the month. */
interface PupilSearch {
  /**
   * Open or closed hangs on undefined alone, so a search with no text typed yet still shows its
   * field.
   */
  search: string | undefined;
  setSearch: (search: string | undefined) => void;
}

/** The pupils of one day, and who of them is absent. */
export function DayPupilList({ view, shown, actions, search, setSearch }: RegisterGiven & PupilSearch) {
  const { day, year } = shown;
  const { register } = view;
  // One set of handlers for all rows: it is spread on the container of the list, not on each row.
  const longPress = useLongPress();
  const pupils = useMemo(() => {
    // Built once per run of the memo, then asked for each pupil. A closed search is treated as one
    // without text.
    const isFound = searchFor(search ?? '');
    return [...register.pupils.values()].filter((pupil) => isInClassOn(pupil, day) && isFound(pupil.name));
  }, [register.pupils, day, search]);
  const rows = useRows(pupils);
  const card = useRef<HTMLElement>(null);
  // The effect below depends on open or closed, not on the text, so typing a letter does not
  // scroll the card again.
  const isSearching = search !== undefined;
  useEffect(() => {
    if (!isSearching) return;
    // Moves the page only while an input of this card has the focus; a resize with the focus
    // elsewhere scrolls nothing.
    const bringUp = () => {
      if (card.current?.querySelector('input:focus')) card.current.scrollIntoView();
    };
    bringUp();
    addEventListener('resize', bringUp); // the keyboard has opened
    // Has to name the same function that was added, or the listener would outlive the search.
    return () => removeEventListener('resize', bringUp);
  }, [isSearching]);
  // Comes after the hooks, since React needs the same hooks in the same order at each render, also
  // on a day without a list.
  const why = whyNoCall(register, day, year);
  if (why)
    return (
      <div className={css.none}>
        <p>{frenchSpaces(why)}</p>
        {year.counts(day) && register.closedDays.has(day) && (
          <TextButton icon={LockOpen} label="Rouvrir ce jour" onTap={() => actions.reopen(day)} />
        )}
      </div>
    );
  return (
    <section className={css.card} ref={card}>
      <header className={css.head}>
        {search === undefined ? (
          <>
            <h2 className={css.title}>Élèves</h2>
            <button
              type="button"
              className={css.search}
              aria-label="Rechercher un élève"
              title="Rechercher un élève"
              onClick={() => setSearch('')}
            >
              <AppIcon icon={Search} size={20} />
            </button>
          </>
        ) : (
          <div className={css.field}>
            <SearchField
              compact
              takesFocus
              hint="Rechercher un élève"
              found={() => pupils.length}
              value={search}
              onChange={setSearch}
              onClose={() => setSearch(undefined)}
            />
          </div>
        )}
        <span className={css.column}>Absence</span>
      </header>
      {pupils.length === 0 ? (
        <p className={css.noMatch}>
          {search?.trim() ? 'Aucun élève ne correspond à la recherche.' : 'Aucun élève dans la classe ce jour-là.'}
        </p>
      ) : (
        <div className={css.list} data-testid="registre_jour" {...longPress}>
          {rows.map((pupil) => {
            // A pupil without an absence has no entry here; the row then gets `justified` as
            // false.
            const absence = absenceAt(register, pupil.id, day);
            return (
              <DayPupilRow
                key={pupil.id}
                pupil={pupil}
                detail={view.namesakes.get(pupil.id)}
                day={day}
                kind={absenceKindOf(absence)}
                justified={absence?.justified ?? false}
                edit={actions.editPupilDay}
                justify={actions.toggleCellJustification}
              />
            );
          })}
          <DayCallStatus view={view} shown={shown} actions={actions} />
        </div>
      )}
    </section>
  );
}

/** Why this day has no list, whoever is in the class: told before that nobody is. */
export function whyNoCall(register: AttendanceRegister, day: Day, year: RegisterYear): string | undefined {
  // `weekday` counts from 1 and the names from 0, so weekday 6 reads entry 5.
  if (!isClassDay(day)) return `Pas de classe le ${weekdayNames[weekday(day) - 1]!.toLowerCase()}.`;
  // Days compare as text, year first. A month's first Monday is the 7th at the latest, so with
  // `firstMonth` '2024-10' the limit '2024-10-08' lies after each day before that Monday. An
  // uncounted '2024-10-03' gets the first text; a later uncounted day, or one outside the year,
  // gets the second.
  if (!year.counts(day))
    return year.includes(day) && day < `${year.firstMonth}-08`
      ? "Le registre commence le premier lundi d'octobre : d'ici là, l'appel n'y est pas noté."
      : "Ce jour n'est pas compté dans le registre de cette année scolaire.";
  // A day that is not closed has no entry, and that undefined is also the final answer: no reason,
  // so the list is shown. A closing other than 'ferie' gets the holiday text.
  const closed = register.closedDays.get(day);
  if (closed === 'ferie') return 'Jour férié : il ne compte pas dans les calculs.';
  return closed && 'Vacances : ce jour ne compte pas dans les calculs.';
}

interface DayPupilRowProps extends CellActions {
  pupil: RegisterPupil;
  /** Tells who is meant of several with one name. */
  detail: string | undefined;
  day: Day;
  kind: AbsenceKind;
  justified: boolean;
}
/**
 * All props but `pupil` and `detail` go straight on to the cell. `memo` compares them one by one,
 * so a row is skipped only while the pupil object and both handlers are the same ones as before.
 */
const DayPupilRow = memo(function DayPupilRow({ pupil, detail, ...cell }: DayPupilRowProps) {
  return (
    <div className={css.row}>
      <PupilPhoto pupil={{ student_id: pupil.id, nom: pupil.name }} size={36} />
      {/* heard with the absence */}
      <span className={css.texts} aria-hidden>
        <PupilNameLabel pupil={pupil} />
        {detail && <span className={css.detail}>{detail}</span>}
      </span>
      <span className={css.absence}>
        <AbsenceCell
          {...cell}
          pupilId={pupil.id}
          label={`${[capitaliseAllCapsName(pupil.name), detail].filter(Boolean).join(', ')}, ${kindLabels[cell.kind].toLowerCase()}`}
          testId={`case_${pupil.id}`}
        />
      </span>
    </div>
  );
});

/** Where the call of the day stands, as the phone keeps it. */
function DayCallStatus({ view, shown: { day, canCall }, actions }: RegisterGiven) {
  // Read from `view.stored`, whereas the rows above read their absences from `view.register`.
  const call = callOn(view.stored, day);
  // Also written as `data-recorded`: `|| undefined` leaves the attribute out, where a plain false
  // would appear as the text "false".
  const recorded = call === 'validé';
  const icon = recorded ? CircleCheck : Clock;
  const missed = pupilsNotCalled(view.stored, day);
  // The three texts are built first, then the state of the call picks one. With 'aucun' and
  // `canCall` false the text says the call is still to be made, and no button follows.
  const text = {
    validé: 'Appel enregistré pour ce jour.',
    commencé: missed.length
      ? `Appel fait sans ${namesText(missed)} : à valider une fois toutes les absences notées.`
      : 'Appel à valider une fois toutes les absences notées.',
    aucun: canCall ? 'Appel non enregistré : validez-le une fois les absences notées.' : 'Appel à faire ce jour-là.',
  }[call];
  return (
    <footer className={css.status}>
      <p data-recorded={recorded || undefined} data-testid="etat_appel_jour">
        <AppIcon icon={icon} size={20} />
        {frenchSpaces(text)}
      </p>
      {recorded ? (
        <TextButton label="Retirer l'appel" onTap={() => actions.takeBackCall(day)} />
      ) : (
        canCall && (
          <TextButton label="Valider l'appel" testId="valider_appel" onTap={() => actions.validateSelectedDay(day)} />
        )
      )}
    </footer>
  );
}
