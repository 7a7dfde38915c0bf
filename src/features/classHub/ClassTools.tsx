/*
 * Builds two sections of links for one class: everyday tiles and a card of teaching resources.
 * Both start from a constant list, turn the entry into an `ActiveClass`, drop what does not suit a
 * kindergarten, and hand that class to the navigator on a tap. Entries spread from `tools` are
 * shared with the main screens; the lists here add their own subtitles.
 */
import { ChartColumn, TrendingUp } from 'lucide';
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
import { tools, type Place } from '../mainScreens';
import { activeClassOf, type ClassEntry } from '../schools';
import css from './ClassTools.module.css';

/**
 * The destination in `to` also identifies a tile: `DailyTiles` compares it with
 * `routes.classStatistics` and `routes.myPupils`, so replacing either of them here means changing
 * the comparison there as well.
 */
const daily = [
  { ...tools.register, subtitle: 'Appel du jour' },
  { ...tools.journal, subtitle: 'Séances du jour' },
  { title: 'Suivi des élèves', subtitle: 'Progression', icon: TrendingUp, to: routes.myPupils },
  { title: 'Résultats', subtitle: 'Notes et moyennes', icon: ChartColumn, to: routes.classStatistics },
];

/** What is done with the class day by day. */
export function DailyTiles({ entry, title }: { entry: ClassEntry; title: string }) {
  const { navigator } = useApp();
  const schoolClass = activeClassOf(entry);
  const isKindergarten = isKindergartenLevel(schoolClass.level);
  // There are no marks to follow: what was observed tells how each child does.
  const tiles = isKindergarten ? daily.filter(({ to }) => to !== routes.classStatistics) : daily;
  // For a kindergarten the pupils' tile keeps its place but leads to another screen, on its
  // `suivi` tab. The cast lets the other destinations share one call; it also means that the
  // compiler won't object to a tile whose route needs more than `schoolClass`.
  const open = (to: (typeof daily)[number]['to']) =>
    to === routes.myPupils && isKindergarten
      ? navigator.open(routes.kindergarten, { schoolClass, tab: 'suivi' })
      : navigator.open(to as Destination<{ schoolClass: ActiveClass }, void>, { schoolClass });
  return (
    <section>
      <SectionTitle text={title} />
      <div className={css.tiles}>
        {tiles.map(({ to, ...tile }) => (
          <NavigationTile key={tile.title} {...tile} onTap={() => open(to)} />
        ))}
      </div>
    </section>
  );
}

interface Resource extends Place {
  readonly testId: string;
  readonly subtitle: string;
  /** Kindergartens have none. */
  readonly primary?: true;
}
const resources: readonly Resource[] = [
  { ...tools.exercises, testId: 'ressource_exercices', subtitle: 'Par leçon et par semaine', primary: true },
  { ...tools.subjects, testId: 'ressource_sujets', subtitle: 'Évaluations et compositions', primary: true },
  {
    ...tools.dictations,
    testId: 'ressource_dictees',
    subtitle: "Dictées de l'année, semaine par semaine",
    primary: true,
  },
  { ...tools.poems, testId: 'ressource_poemes', subtitle: 'Récitations du guide' },
  { ...tools.study, testId: 'ressource_etudes', subtitle: 'Exercices du soir' },
  { ...tools.calendar, testId: 'ressource_calendrier', subtitle: 'Congés, trimestres et compositions' },
];

/** What there is to teach the level with. */
export function ResourcesCard({ entry, title }: { entry: ClassEntry; title: string }) {
  const { navigator } = useApp();
  const schoolClass = activeClassOf(entry);
  const isKindergarten = isKindergartenLevel(schoolClass.level);
  // Where `only` is set it decides alone: the entry appears for exactly that level, whatever
  // `primary` says. Without it, a `primary` entry is dropped for kindergartens and the others stay
  // for every level.
  const rows = resources.filter(({ only, primary }) =>
    only ? only === schoolClass.level : !primary || !isKindergarten,
  );
  // `position` counts the rows that are left after filtering, so the first one shown has no line
  // above it and the tints follow on without a gap.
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
