/*
 * Shows a class the timetable of its level, one day at a time, with the means to change period,
 * add a line or go back to the official grid. Control narrows in three steps: the screen needs a
 * class with a level, `TimetableOfClass` loads the grids and picks one, and `WeekScreen` draws it.
 * The chosen period is held in the middle step and the chosen day in the last, so changing the
 * period keeps the day.
 */
import { CalendarDays, CalendarX2, Plus, RotateCcw, TriangleAlert } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { mondayOf } from '../../core/days';
import type { Level } from '../../core/levels';
import { BigButton } from '../../ui/BigButton';
import { Tabs } from '../../ui/choices/Tabs';
import { confirm } from '../../ui/ConfirmDialog';
import { IconButton } from '../../ui/IconButton';
import { AppIcon } from '../../ui/icons/AppIcon';
import { SwipedPages } from '../../ui/lists/SwipedPages';
import { useRows } from '../../ui/lists/useRows';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { NoActiveClass, useSchoolClass } from '../schools';
import { DayLinesList } from './DayLinesList';
import { editLine } from './editLines';
import { lowerCaseButFirst } from './lineEntry';
import { TimetableChoice } from './TimetableChoice';
import css from './TimetableScreen.module.css';
import { weekdayToDayKey, classDayKeys } from './timetable';
import { timetables } from './timetables';
import { useTimetables, useWeekInForce, type LevelTimetable } from './useTimetables';

/** « Emploi du temps » of a class: that of its level. */
export default function TimetableScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  // A class whose level is unknown is treated like no class at all, since the grids are looked up
  // by level.
  if (schoolClass?.level) return <TimetableOfClass schoolClass={schoolClass} level={schoolClass.level} />;
  return (
    <Page header={<PageHeader title="Emploi du temps" showBack />}>
      <NoActiveClass />
    </Page>
  );
}

function TimetableOfClass({ schoolClass, level }: { schoolClass: ActiveClass; level: Level }) {
  const { grids, failure, retry } = useTimetables(level);
  // Three cases: undefined while the user has chosen nothing, `null` for the grid of the whole
  // year, a string for one part of it.
  const [period, choosePeriod] = useState<string | null>();
  const { monday, timetable: inForce } = useWeekInForce(grids);
  // Until a period is chosen, the grid in force in the current week is shown, and it may change
  // with the week; a choice then wins, `null` included. With « Semaines 9 - 32 » in force and «
  // Semaines 1 - 8 » chosen, the latter is shown. Nothing is found while the grids are loading,
  // and the page below then tells loading or failure from an empty level.
  const shown = grids?.find(
    ({ timetable }) => timetable.variante === (period === undefined ? inForce?.variante : period),
  );
  if (shown)
    return (
      <WeekScreen
        {...shown}
        monday={monday}
        schoolClass={schoolClass}
        periods={grids!.map(({ timetable }) => timetable.variante)}
        onChoosePeriod={choosePeriod}
      />
    );
  return (
    <Page header={<PageHeader {...title} showBack />}>
      {grids ? (
        <EmptyState icon={CalendarX2} message={`Aucun emploi du temps officiel n'est disponible pour le ${level}.`} />
      ) : (
        <LoadingOrErrorPanel message={failure} onRetry={retry} />
      )}
    </Page>
  );
}
/**
 * Spread into the header here and in `WeekScreen`, so the heading stays the same when the grids
 * arrive.
 */
const title = { title: 'Emploi du temps', subtitle: 'Organisez vos séances de la semaine' };

interface WeekScreenProps extends LevelTimetable {
  monday: Day;
  schoolClass: ActiveClass;
  periods: readonly (string | null)[];
  onChoosePeriod: (period: string | null) => void;
}

/**
 * Takes one grid and knows nothing of how it was picked. `isOwn` governs both the notice above the
 * lines and the button that resets them, so the two appear together.
 */
function WeekScreen({ schoolClass, monday, timetable, isOwn, periods, onChoosePeriod }: WeekScreenProps) {
  const app = useApp();
  // Read only when the screen opens. Today is taken if it falls in the week that begins on
  // `monday` and has a day key; a day of another week, or one without a key, gives Monday.
  const [day, chooseDay] = useState(() => {
    const today = app.platform.clock.today();
    return (mondayOf(today) === monday && weekdayToDayKey(today)) || 'LUNDI';
  });
  // The personal version is dropped only after a yes; any other answer leaves it untouched.
  const reset = async () => {
    if (await confirm(app.navigator, resetQuestion)) await app.service(timetables).resetPersonalTimetable(timetable);
  };
  // The other days are drawn once this one is seen, one after the other.
  const [openedFirst] = useState(() => [day, ...classDayKeys.filter((other) => other !== day)]);
  // The order is fixed in state, so it does not follow the tabs. The rows may therefore lack a day
  // the user has just jumped to, which is why the pages below also let the current `day` through.
  const drawn = useRows(openedFirst, 1);
  // Scrolls away with the lines, which need the room on a small phone.
  const above = (
    <div className={css.above}>
      <TimetableChoice {...{ schoolClass, timetable, periods, onChoosePeriod }} />
      {isOwn && (
        <p className={css.own}>
          <AppIcon icon={TriangleAlert} size={18} />
          Version personnalisée, différente de la grille officielle, sur ce téléphone seulement.
        </p>
      )}
    </div>
  );
  // The tabs and the swiped pages share `day`: a tab sets it by key, a swipe by its index in
  // `classDayKeys`. Both must go on using that same array, or a swipe would light the wrong tab.
  // The button at the foot calls `editLine` without a line, which means adding one to the day on
  // display.
  return (
    <main className={css.screen}>
      <PageHeader
        {...title}
        showBack
        illustration="illus_emploi_du_temps.png"
        actions={isOwn && <IconButton icon={RotateCcw} label="Revenir à la grille officielle" onTap={reset} />}
      />
      <div className={css.days}>
        <Tabs
          label="Jour"
          options={classDayKeys.map((value) => ({
            value,
            label: lowerCaseButFirst(value),
            ...(value === day && { icon: CalendarDays }),
          }))}
          value={day}
          onChange={chooseDay}
        />
      </div>
      <div className={css.pages}>
        <SwipedPages
          pages={classDayKeys.map((key) => ({
            key,
            content: (key === day || drawn.includes(key)) && (
              <>
                {above}
                <DayLinesList timetable={timetable} monday={monday} day={key} />
              </>
            ),
          }))}
          index={classDayKeys.indexOf(day)}
          onIndexChange={(index) => chooseDay(classDayKeys[index]!)}
        />
      </div>
      <footer className={css.footer}>
        <BigButton icon={Plus} label="Ajouter une ligne" onTap={() => editLine(app, timetable, day)} />
      </footer>
    </main>
  );
}

/**
 * Kept outside the component, as it depends on nothing that changes.
 */
const resetQuestion = {
  title: 'Réinitialiser cette grille ?',
  text: 'Vos modifications personnelles pour ce niveau seront perdues. La grille officielle sera réaffichée.',
  yes: 'Réinitialiser',
  danger: true,
};
