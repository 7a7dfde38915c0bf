/*
 * Puts together the register of one class, for a day or for a month. The outer components settle
 * which class and which school year are meant; Register then loads the entry of that class,
 * follows its view, and hands the same view, shown day and actions to each part. A failure,
 * loading and an empty class are dealt with before the pupils are shown. The parts change nothing
 * here directly: they go through the actions or the shown day, and the new view comes back through
 * the notifier.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useApp } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { routes } from '../../routes';
import { useNotifier, useRoute } from '../../ui/navigator';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { SegmentedChoice } from '../../ui/choices/SegmentedChoice';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { classHub, NoPupils, useClassEntry, useSchoolClass } from '../schools';
import { AbsenceSymbol } from './AbsenceCell';
import css from './AttendanceRegisterScreen.module.css';
import { DayHeaderCard } from './day/DayHeaderCard';
import { DayPupilList, whyNoCall } from './day/DayPupilList';
import { DaySummaryCard } from './day/DaySummaryCard';
import { MonthGridView } from './month/MonthGridView';
import { MonthFigures } from './month/MonthFigures';
import { MonthHeaderCard } from './month/MonthHeaderCard';
import { askSinceWhen } from './newPupils';
import { registerActions } from './registerActions';
import { OtherYearNote } from './OtherYearNote';
import { openedRegisters } from './registerEntry';
import { RegisterTopBar } from './RegisterTopBar';
import { useShownDay } from './useShownDay';

/** The register of a class. Without any, « Mes classes » takes its place. */
export default function AttendanceRegisterScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  const { close, navigator } = useRoute();
  // A plain boolean, so that a new object for the same class does not run the effect again.
  const isMissing = !schoolClass;
  useEffect(() => {
    if (!isMissing) return;
    // The register leaves the stack before the list opens. If it stayed beneath, going back would
    // land on it, still without a class, and it would send the teacher on again.
    close();
    void navigator.open(routes.classes);
  }, [isMissing, close, navigator]);
  return schoolClass ? <RegisterOfYear schoolClass={schoolClass} /> : <LoadingOrErrorPanel />;
}

/** Once the year of the class is corrected, the register opens anew. */
function RegisterOfYear({ schoolClass }: { schoolClass: ActiveClass }) {
  const { classes } = useNotifier(useApp().service(classHub).state);
  const entry = classes?.entries.find(({ record }) => record.classroom_id === schoolClass.classId);
  // Until the list of classes is there, or if the class is not in it, the year that came with the
  // class is used.
  const schoolYear = entry?.schoolYear ?? schoolClass.schoolYear;
  // Register derives its actions from this object, so it must stay the same as long as neither the
  // class nor the year changes.
  const ofYear = useMemo(() => ({ ...schoolClass, schoolYear }), [schoolClass, schoolYear]);
  // The key makes React discard the old Register with its search and its other state when the year
  // changes.
  return <Register key={schoolYear} schoolClass={ofYear} />;
}

/**
 * The constant types keep the values as 'jour' and 'mois', which the shown day's mode is compared
 * with.
 */
const modes = [
  { value: 'jour', label: 'Appel du jour' },
  { value: 'mois', label: 'Vue du mois' },
] as const;

function Register({ schoolClass }: { schoolClass: ActiveClass }) {
  const app = useApp();
  const entry = app.service(openedRegisters)(schoolClass);
  const { id, navigator } = useRoute();
  // Whether the route is still open is checked at the moment the question would be asked, so a
  // slow load does not ask about new pupils over another screen.
  const load = useCallback(
    () => entry.load(() => navigator.isOpen(id) && askSinceWhen(app, entry)),
    [app, entry, id, navigator],
  );
  // The promise is dropped with `void` because React takes whatever an effect returns for its
  // cleanup.
  useEffect(() => void load(), [load]);
  const view = useNotifier(entry.view);
  const shown = useShownDay(entry.year);
  const actions = useMemo(() => registerActions(app, entry, schoolClass), [app, entry, schoolClass]);
  // Undefined means that no search is open; an empty string is an open search with nothing typed,
  // and already hides the lower part.
  const [search, setSearch] = useState<string>();
  const given = { view, shown, actions };
  const isDay = shown.mode === 'jour';
  // The order of the cases below matters: a failure goes before loading, and both before the count
  // of pupils. An empty class still gets the day's list when that day has a reason for no call, so
  // that the reason is shown.
  return (
    <main className={css.screen}>
      <div className={css.shown} data-mode={shown.mode}>
        <div className={css.upper}>
          <RegisterTopBar schoolClass={schoolClass} {...given} />
          <div className={css.modes}>
            <SegmentedChoice label="Vue" height={36} options={modes} value={shown.mode} onChange={shown.setViewMode} />
          </div>
          {!view.loading && (
            <>
              {isDay ? <DayHeaderCard {...given} /> : <MonthHeaderCard {...given} />}
              <RegisterLegend />
              {!shown.year.includes(shown.today) && (
                <OtherYearNote {...schoolClass} schoolYear={shown.year.schoolYear} />
              )}
            </>
          )}
        </div>
        {view.failure !== undefined ? (
          <p className={css.failure} role="alert">
            {frenchSpaces(view.failure)}
          </p>
        ) : view.loading ? (
          <LoadingOrErrorPanel />
        ) : view.register.pupils.size === 0 && !(isDay && whyNoCall(view.register, shown.day, shown.year)) ? (
          <NobodyToCall classId={schoolClass.classId} offline={view.offline} onReturn={load} />
        ) : isDay ? (
          <DayPupilList {...given} search={search} setSearch={setSearch} />
        ) : (
          <MonthGridView {...given} />
        )}
      </div>
      {/* While a pupil is looked for, the keyboard takes half of the screen. */}
      {!view.loading && !(isDay && search !== undefined) && (
        <div className={css.lower}>{isDay ? <DaySummaryCard {...given} /> : <MonthFigures {...given} />}</div>
      )}
    </main>
  );
}

/**
 * Tells a class without pupils from a list that never arrived. Only when offline, and with the
 * class unknown or 'ecole' missing, is the teacher asked to connect; otherwise pupils can be
 * added, and `onReturn` loads the register again.
 */
function NobodyToCall({ classId, offline, onReturn }: { classId: string; offline: boolean; onReturn: () => unknown }) {
  const { missing } = useApp().api;
  const { entry } = useClassEntry(classId);
  // An empty class is known to the phone that made it, also without network.
  return offline && (!entry || missing.has('ecole')) ? (
    <p className={css.failure}>
      La liste de la classe n'a pas encore pu être chargée. Connectez-vous une fois pour la récupérer.
    </p>
  ) : (
    <div className={css.nobody}>
      <NoPupils
        classId={classId}
        message="Aucun élève dans cette classe. Ajoutez des élèves pour faire l'appel."
        onReturn={onReturn}
      />
    </div>
  );
}

/**
 * AbsenceSymbol has no label of its own, so the word beside each one carries its meaning for a
 * screen reader.
 */
const RegisterLegend = () => (
  <ul className={css.legend} aria-label="Absences">
    <li className={css.legendTitle}>Absences</li>
    <li>
      <AbsenceSymbol kind="matin" size={22} /> Matin
    </li>
    <li>
      <AbsenceSymbol kind="apresMidi" size={22} /> Après-midi
    </li>
    <li>
      <AbsenceSymbol kind="journee" size={22} /> Journée
    </li>
  </ul>
);
