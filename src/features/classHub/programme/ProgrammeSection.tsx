/*
 * Shows the programme of a class, either as a tile leading to the programme screen for
 * kindergarten levels or as a card switching between week, month and year. ProgrammeByWeek holds
 * the state, that is the view and what was chosen for each class, and Views turns it into the
 * single HubProgramme object that the three views draw from. Their taps come back through onWeek
 * and onMonth, which update that state and so redraw the section.
 */
import { BookOpen } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { isKindergartenLevel, type Level, ofLevel } from '../../../core/levels';
import { yearToPrepare } from '../../../core/schoolYears';
import { routes } from '../../../routes';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { useNotifier } from '../../../ui/navigator';
import { ProgressRing } from '../../../ui/ProgressRing';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { classWeekToPlan, useCalendarOfYear } from '../../calendar';
import { maxProgrammeWeek, plannedWeeks, useProgramme, type LevelProgramme } from '../../programme';
import { clampWeek, type HubProgramme, type ProgrammeView } from './hubProgramme';
import { MonthView } from './MonthView';
import css from './ProgrammeSection.module.css';
import { WeekView } from './WeekView';
import { YearView } from './YearView';

const views = [
  { value: 'semaine', label: 'Semaine' },
  { value: 'mois', label: 'Mois' },
  { value: 'annee', label: 'Année' },
] as const;

/** What the teacher looks at in the programme of one class. */
interface Chosen {
  /**
   * Absent until the teacher picks a week; Views then uses the current week, or week 1 when there
   * is none.
   */
  readonly week?: number;
  readonly month?: string;
}

interface ProgrammeSectionProps {
  schoolClass: ActiveClass;
}

/** The programme of the year; that of the kindergarten has no weeks, and opens on its own screen. */
export function ProgrammeSection({ schoolClass }: ProgrammeSectionProps) {
  const { navigator } = useApp();
  const { level } = schoolClass;
  // A class without a level also goes to ProgrammeByWeek, which tells the teacher that the level
  // is not filled in.
  if (!level || !isKindergartenLevel(level)) return <ProgrammeByWeek schoolClass={schoolClass} />;
  return (
    <section data-testid="programme_de_la_classe">
      <SectionTitle text={`Programme ${ofLevel(level)}`} />
      <NavigationTile
        icon={BookOpen}
        title="Programme de l'année"
        subtitle="Leçons et séances de la section"
        onTap={() => navigator.open(routes.programme, { schoolClass })}
      />
    </section>
  );
}

/** By week, month or year. */
function ProgrammeByWeek({ schoolClass }: ProgrammeSectionProps) {
  const { classId, level } = schoolClass;
  const { value: programme, loading } = useProgramme(level);
  const [view, setView] = useState<ProgrammeView>('semaine');
  // Keyed by classId, so that going from one class to another keeps the choice made in each. A
  // change is merged into the class's entry: picking a week leaves its month as it was, and the
  // reverse.
  const [chosen, setChosen] = useState<Readonly<Record<string, Chosen>>>({});
  // The content depends on three cases in order: level and programme present, still loading, then
  // a message. Testing loading before the message keeps "indisponible" from appearing while the
  // programme is on its way.
  return (
    <section data-testid="programme_de_la_classe">
      <div className={css.head}>
        <SectionTitle text={level ? `Programme ${ofLevel(level)}` : 'Programme'} />
        {programme && <span className="body-text">{maxProgrammeWeek(programme)} semaines</span>}
      </div>
      <SurfaceCard>
        <SegmentedChoice label="Vue du programme" options={views} value={view} onChange={setView} />
        <div className={css.content}>
          {level && programme ? (
            <Views
              schoolClass={schoolClass}
              level={level}
              programme={programme}
              view={view}
              onView={setView}
              chosen={chosen[classId] ?? {}}
              onChoose={(changes) => setChosen({ ...chosen, [classId]: { ...chosen[classId], ...changes } })}
            />
          ) : loading ? (
            <ProgressRing size={24} />
          ) : (
            <p className="body-text">
              {level ? 'Programme indisponible pour ce niveau.' : "Le niveau de cette classe n'est pas renseigné."}
            </p>
          )}
        </div>
      </SurfaceCard>
    </section>
  );
}

interface ViewsProps {
  schoolClass: ActiveClass;
  level: Level;
  programme: LevelProgramme;
  view: ProgrammeView;
  onView: (view: ProgrammeView) => void;
  chosen: Chosen;
  onChoose: (changes: Chosen) => void;
}
/**
 * Mounted only once level and programme are known, so its hooks can run unconditionally and the
 * views never have to deal with either being absent.
 */
function Views({ schoolClass, level, programme, view, onView, chosen, onChoose }: ViewsProps) {
  const app = useApp();
  const year = useCalendarOfYear(yearToPrepare(schoolClass.schoolYear, app.platform.clock.today()));
  const planned = app.service(plannedWeeks);
  // Redraws when the planned weeks change; without it, usedWeek below would stay at the value read
  // in an earlier render.
  useNotifier(planned.changes);
  const usedWeek = planned.lastProgrammeWeek(schoolClass);
  // Undefined when the calendar of the year is not there or has no week to plan, in which case no
  // week is marked as the current one.
  const currentWeek = year && classWeekToPlan(year, app.platform.clock.now())?.number;
  // The week shown is the chosen one, else the current one, else 1, then brought within the
  // programme. In a programme of 30 weeks, a current week of 33 shows week 30, while currentWeek
  // itself stays 33.
  const shown: HubProgramme = {
    ...{ schoolClass, level, programme, year, currentWeek, usedWeek },
    lastWeek: maxProgrammeWeek(programme),
    week: clampWeek(programme, chosen.week ?? currentWeek ?? 1),
    month: chosen.month,
    // The week is clamped before it is stored, so the state holds only weeks of the programme. The
    // second argument lets a view hand over to another: a tap on a cell of the year passes
    // 'semaine' to open that week.
    onWeek(week, next) {
      onChoose({ week: clampWeek(programme, week) });
      if (next) onView(next);
    },
    onMonth: (month) => onChoose({ month }),
  };
  if (view === 'semaine') return <WeekView {...shown} />;
  return view === 'mois' ? <MonthView {...shown} /> : <YearView {...shown} />;
}
