/*
 * Shows the programme of a class in three steps. The browser finds the class and hands levels
 * outside the primary school to the kindergarten screen, ProgrammeOfClass loads the programme of
 * the level, and Weeks filters it and draws a card for each week. Weeks is mounted only once the
 * programme is there, so its first state can be worked out from it. It holds the search, the
 * chosen discipline and the set of what is open, and the cards only report taps.
 */
import { GraduationCap } from 'lucide';
import { useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { useApp } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { isPrimaryLevel, type Level } from '../../core/levels';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { tintAt } from '../../ui/tints';
import { askFilter } from '../../ui/dialogs/FilterSheet';
import { FilterButton } from '../../ui/fields/FilterButton';
import { SearchField } from '../../ui/fields/SearchField';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { IconBadge } from '../../ui/icons/IconBadge';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { SectionTitle } from '../../ui/texts/SectionTitle';
import { useWeekToPlan } from '../calendar';
import { NoActiveClass, showActiveClassDialog, useClassLabel, useSchoolClass } from '../schools';
import { sheetList } from '../sheetCopies';
import { disciplineIcon } from './disciplineIcon';
import { FilterChip } from './FilterChip';
import { FoundWeeks } from './FoundWeeks';
import { KindergartenInstead } from './KindergartenInstead';
import type { LevelProgramme } from './programme';
import css from './ProgrammeBrowser.module.css';
import { useProgramme } from './useProgramme';
import { WeekCard } from './WeekCard';
import {
  disciplineDisplayLabel,
  disciplineFilterOptions,
  filteredWeeks,
  isSearching,
  maxProgrammeWeek,
  missingWeeksNotice,
  groupEntriesByWeek,
  type WeekGroup,
} from './weeks';

/** The lessons of the year, week by week; those of a class. Open is the `week` that is given, else the one that is prepared. */
export default function ProgrammeBrowser({ week, ...given }: ForClass & { week?: number | undefined }) {
  const schoolClass = useSchoolClass(given);
  const level = schoolClass?.level;
  // Without a class there is no level: this test is then passed over and the page below shows
  // NoActiveClass.
  if (level && !isPrimaryLevel(level)) return <KindergartenInstead schoolClass={schoolClass} tab="programme" />;
  return (
    <Page
      header={
        <PageHeader
          showBack
          title="Programme de cours"
          subtitle="Consultez la progression par semaine."
          illustration="illus_programme.png"
        />
      }
    >
      {level ? <ProgrammeOfClass schoolClass={schoolClass} level={level} week={week} /> : <NoActiveClass />}
    </Page>
  );
}

interface ProgrammeOfClassProps {
  schoolClass: ActiveClass;
  level: Level;
  week: number | undefined;
}
function ProgrammeOfClass({ schoolClass, level, week }: ProgrammeOfClassProps) {
  const app = useApp();
  // The class card is drawn whatever comes of the loading, so the teacher can change the class
  // even after a failure. Only the part below it waits for the programme.
  const { value: programme, failure, retry } = useProgramme(level);
  return (
    <>
      <SurfaceCard
        compact
        padding="10px 14px"
        onTap={() => showActiveClassDialog(app, schoolClass)}
        testId="carte_niveau"
      >
        <span className={css.level}>
          <IconBadge icon={GraduationCap} circle />
          <span className={css.levelTexts}>
            <span className="body-text">Classe</span>
            <span className="title">{useClassLabel(schoolClass)}</span>
          </span>
          <ChevronIcon />
        </span>
      </SurfaceCard>
      {programme ? (
        <Weeks programme={programme} schoolClass={schoolClass} level={level} wanted={week} />
      ) : (
        <LoadingOrErrorPanel message={failure} onRetry={retry} />
      )}
    </>
  );
}

interface WeeksProps {
  programme: LevelProgramme;
  schoolClass: ActiveClass;
  level: Level;
  /**
   * The week asked for by the caller; undefined leaves the choice to useWeekToPlan, and then to
   * week 1.
   */
  wanted: number | undefined;
}
function Weeks({ programme, schoolClass, level, wanted }: WeeksProps) {
  const app = useApp();
  const { navigator } = app;
  const [text, setText] = useState('');
  const [discipline, setDiscipline] = useState<string>();
  const weeks = useMemo(() => groupEntriesByWeek(programme), [programme]);
  const current = useWeekToPlan();
  // After its last week the school year goes on.
  const [first] = useState(() => Math.min(wanted ?? current ?? 1, maxProgrammeWeek(programme)));
  // If week 40 is wanted and the programme ends with 32, first is 32 and that week begins open.
  // Both states take their start value once, so a later change of wanted or current opens nothing.
  const [opened, setOpened] = useState<ReadonlySet<string>>(
    () => new Set(weeks.filter(({ number }) => number === first).map(({ label }) => label)),
  );
  // The lesson lines count their sheets from this list, so it is refreshed on arrival. The void
  // keeps the promise from being returned, since React takes what an effect returns for its
  // cleanup.
  useEffect(() => void app.service(sheetList).refresh(), [app]);
  // Set only by the card of the week in first. It stays null when that week is not drawn, and then
  // nothing scrolls. The effect runs on mount alone, so a search does not move the page.
  const place = useRef<HTMLElement>(null);
  useEffect(() => {
    place.current?.scrollIntoView(); // not returned: some browsers answer a promise
  }, []);
  // The field shows text at once while the list may lag behind, which keeps typing fluid in a long
  // programme.
  const searched = useDeferredValue(text);
  // This memo and the next keep the same list as long as the search is the same. FoundWeeks
  // compares the list by identity and would go back to its first few entries with each new one.
  const search = useMemo(() => ({ text: searched, discipline }), [searched, discipline]);
  const found = useMemo(() => filteredWeeks(weeks, search), [weeks, search]);
  const searching = isSearching(search);

  const disciplines = disciplineFilterOptions(programme);
  const chooseDiscipline = async () => {
    const chosen = await askFilter(navigator, {
      title: 'Filtrer par discipline',
      all: 'Toutes les disciplines',
      current: discipline,
      rows: disciplines.map((value, position) => ({
        value,
        label: disciplineDisplayLabel(value),
        icon: disciplineIcon(value),
        tint: tintAt(position),
      })),
    });
    // The object is tested and not its value: no answer keeps the present filter, while an answer
    // with the value undefined removes it.
    if (chosen) setDiscipline(chosen.value);
  };
  const toggle = (key: string) =>
    setOpened((before) => {
      // React needs a new set to notice the change, so the old one is copied and left as it was.
      const after = new Set(before);
      // delete tells whether the key was there: if so it is now closed, else it is added. Closing
      // "Semaine 03" leaves "Semaine 03|2" in the set, so that entry is open again when the week
      // is.
      if (!after.delete(key)) after.add(key);
      return after;
    });

  // Serves the plain list as well as FoundWeeks, so a week looks the same in both.
  const card = (week: WeekGroup) => (
    <WeekCard
      key={week.label}
      ref={week.number === first ? place : undefined}
      current={week.number === current}
      {...{ week, schoolClass, level, searching, opened }}
      onToggle={toggle}
    />
  );
  return (
    <>
      <div className={css.search}>
        <SearchField
          value={text}
          onChange={setText}
          hint="Leçon ou discipline…"
          found={() => found.flatMap(({ entries }) => entries).length}
        />
        <FilterButton
          label="Filtrer par discipline"
          active={discipline !== undefined}
          onTap={disciplines.length > 0 ? chooseDiscipline : undefined}
          testId="filtre_discipline"
        />
      </div>
      {discipline && (
        <FilterChip label={disciplineDisplayLabel(discipline)} onRemove={() => setDiscipline(undefined)} />
      )}
      <p className="body-text">
        {frenchSpaces('Recherche par leçon, discipline ou numéro de semaine (ex. « semaine 3 »).')}
      </p>
      {programme.missingWeeks.length > 0 && (
        <NoticeCard tone="neutre" message={missingWeeksNotice(programme.missingWeeks)} />
      )}
      <SectionTitle text={searching ? 'Résultats' : 'Progression hebdomadaire'} />
      {searching ? <FoundWeeks weeks={found}>{card}</FoundWeeks> : found.map(card)}
      {found.length === 0 ? (
        <p className={css.note}>
          {text.trim() ? 'Aucune leçon ne correspond à votre recherche.' : 'Aucun programme disponible pour ce niveau.'}
        </p>
      ) : (
        !searching && <p className={css.note}>Ouvrez une semaine pour consulter les disciplines.</p>
      )}
    </>
  );
}
