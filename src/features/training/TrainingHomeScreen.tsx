/*
 * Shows the training catalogue: an introduction with the test's rules, the medals, then a tile for
 * each course. `useLoaded` gets the catalogue from the `training` service, and `LoadedPage`
 * decides whether there is a value to draw or a loading or error panel. Opening a course goes
 * through the navigator and ends in a new load.
 */
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { MedalBadge } from '../../ui/icons/MedalBadge';
import { useLoaded } from '../../ui/states/useLoaded';
import type { CourseSummary } from './catalogue';
import { LoadedPage } from './LoadedPage';
import { MedalsBlock } from './MedalsBlock';
import { training } from './training';
import css from './TrainingHomeScreen.module.css';

/** The courses, and the medals won in them. */
export default function TrainingHomeScreen() {
  const app = useApp();
  const { load, copy } = app.service(training).catalogue;
  const content = useLoaded(load, { kept: copy, copied: true });
  // Waits for the navigator's promise before loading again, so that a result gained meanwhile can
  // reach the medals and tiles. The reload itself is not awaited.
  const open = async ({ id, title }: CourseSummary) => {
    await app.navigator.open(routes.trainingCourse, { id, title });
    void content.retry();
  };
  return (
    <LoadedPage
      content={content}
      offlineNotice="Hors connexion : les cours déjà ouverts se relisent ; le test demande Internet."
    >
      {(catalogue) => (
        <>
          <section className={css.lead}>
            <h2 className={css.heading}>SE FORMER, PRÉPARER LES CONCOURS</h2>
            <p className={css.text}>
              Des cours courts, page par page, puis un test de {catalogue.questions} questions à la fin de chaque
              module. À {catalogue.threshold}&nbsp;% de bonnes réponses, vous gagnez la médaille du module.
            </p>
          </section>
          <MedalsBlock catalogue={catalogue} />
          {catalogue.courses.map((summary) => (
            <CourseTile key={summary.id} summary={summary} onTap={() => open(summary)} />
          ))}
        </>
      )}
    </LoadedPage>
  );
}

/**
 * The right end shows one thing only: the medal once it is won, else the best score, else a
 * chevron before the first test. `best` is compared with `undefined` so that a score of 0 still
 * reads as 0 %. A course with its medal and a best of 90 shows the medal alone.
 */
const CourseTile = ({ summary, onTap }: { summary: CourseSummary; onTap: () => unknown }) => (
  <SurfaceCard compact onTap={onTap} testId={`formation_module_${summary.id}`}>
    <span className={css.tile}>
      <AccentIconTile icon={summary.icon} />
      <span className={css.texts}>
        <span className="title">{summary.title}</span>
        {summary.subtitle && <span className="body-text">{summary.subtitle}</span>}
        <span className={css.facts}>
          {summary.chapters} chapitres · {summary.minutes} min de lecture
        </span>
      </span>
      {summary.medal.won ? (
        <MedalBadge earned icon={summary.icon} size={32} name={summary.medal.name} />
      ) : summary.best === undefined ? (
        <ChevronIcon />
      ) : (
        <span className={css.best}>{summary.best}&nbsp;%</span>
      )}
    </span>
  </SurfaceCard>
);
