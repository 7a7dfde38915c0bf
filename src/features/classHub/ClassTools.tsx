import {
  CalendarDays,
  ChartColumn,
  ClipboardCheck,
  ClipboardList,
  Lightbulb,
  NotebookPen,
  BookOpenText,
  PencilRuler,
  PenLine,
  TrendingUp,
} from 'lucide';
import { Fragment } from 'react';
import type { ActiveClass } from '../../core/activeClass';
import { useApp } from '../../app';
import { isKindergartenLevel } from '../../core/levels';
import { routes } from '../../routes';
import { HubRow } from '../../ui/cards/HubRow';
import { NavigationTile } from '../../ui/cards/NavigationTile';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { tintAt } from '../../ui/tints';
import type { Destination } from '../../ui/navigator';
import { SectionTitle } from '../../ui/texts/SectionTitle';
import { activeClassOf, type ClassEntry } from '../schools';
import css from './ClassTools.module.css';

const daily = [
  { title: "Registre d'appel", subtitle: 'Appel du jour', icon: ClipboardCheck, to: routes.attendanceRegister },
  { title: 'Journal de classe', subtitle: 'Séances du jour', icon: NotebookPen, to: routes.classJournal },
  { title: 'Suivi des élèves', subtitle: 'Progression', icon: TrendingUp, to: routes.myPupils },
  { title: 'Résultats', subtitle: 'Notes et moyennes', icon: ChartColumn, to: routes.classStatistics },
];

/** What is done with the class day by day. */
export function DailyTiles({ entry, title }: { entry: ClassEntry; title: string }) {
  const { navigator } = useApp();
  const schoolClass = activeClassOf(entry);
  const open = (to: (typeof daily)[number]['to']) =>
    // There are no marks to follow: what was observed tells how each child does.
    to === routes.myPupils && isKindergartenLevel(schoolClass.level)
      ? navigator.open(routes.kindergarten, { schoolClass, tab: 'suivi' })
      : navigator.open(to as Destination<{ schoolClass: ActiveClass }, void>, { schoolClass });
  return (
    <section>
      <SectionTitle text={title} />
      <div className={css.tiles}>
        {daily.map(({ to, ...tile }) => (
          <NavigationTile key={tile.title} {...tile} onTap={() => open(to)} />
        ))}
      </div>
    </section>
  );
}

const resources = [
  {
    testId: 'ressource_exercices',
    title: 'Exercices',
    subtitle: 'Par leçon et par semaine',
    icon: ClipboardList,
    to: routes.exerciseBank,
    primary: true,
  },
  {
    testId: 'ressource_sujets',
    title: 'Proposition de sujets',
    subtitle: 'Évaluations et compositions',
    icon: Lightbulb,
    to: routes.subjectProposals,
    primary: true,
  },
  {
    testId: 'ressource_dictees',
    title: 'Banque de dictées',
    subtitle: 'Textes de dictée',
    icon: PenLine,
    to: routes.dictations,
    primary: true,
  },
  {
    testId: 'ressource_poemes',
    title: 'Banque de poèmes',
    subtitle: 'Récitations du guide',
    icon: BookOpenText,
    to: routes.poems,
    only: 'CM1',
  },
  {
    testId: 'ressource_etudes',
    title: 'Études surveillées',
    subtitle: 'Exercices du soir',
    icon: PencilRuler,
    to: routes.supervisedStudy,
    only: 'CM2',
  },
  {
    testId: 'ressource_calendrier',
    title: 'Calendrier scolaire',
    subtitle: 'Congés, trimestres et compositions',
    icon: CalendarDays,
    to: routes.schoolCalendar,
  },
];

/** What there is to teach the level with. */
export function ResourcesCard({ entry, title }: { entry: ClassEntry; title: string }) {
  const { navigator } = useApp();
  const schoolClass = activeClassOf(entry);
  const isKindergarten = isKindergartenLevel(schoolClass.level);
  const rows = resources.filter(({ only, primary }) =>
    only ? only === schoolClass.level : !primary || !isKindergarten,
  );
  return (
    <section>
      <SectionTitle text={title} />
      <SurfaceCard padding={0}>
        {rows.map(({ icon, title: name, subtitle, testId, to }, position) => (
          <Fragment key={name}>
            {position > 0 && <hr className={css.line} />}
            <HubRow
              icon={icon}
              tint={tintAt(position)}
              title={name}
              subtitle={subtitle}
              testId={testId}
              onTap={() => navigator.open(to, { schoolClass })}
            />
          </Fragment>
        ))}
      </SurfaceCard>
    </section>
  );
}
