/*
 * Presents one course before it is read or tested: its facts, its chapters with their pages, two
 * buttons and the sources. The course comes from the `training` service by its id, and
 * `LoadedPage` calls the inner function only once there is a value. Reading and testing both open
 * other routes, which are handed the loaded course itself.
 */
import { BookOpen, ClipboardCheck } from 'lucide';
import { counted } from '../../../core/numbers';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { AccentIconTile } from '../../../ui/icons/AccentIconTile';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { AccentChip } from '../../../ui/texts/AccentChip';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useLoaded } from '../../../ui/states/useLoaded';
import { LoadedPage } from '../LoadedPage';
import { training } from '../training';
import type { Course } from './course';
import css from './TrainingModuleScreen.module.css';

/** One course: its chapters and pages, and the ways to read it and to be tested. */
export default function TrainingModuleScreen({ id, title: tileTitle }: { id: string; title: string }) {
  const app = useApp();
  const { load, copy } = app.service(training).course(id);
  const content = useLoaded(load, { kept: copy, copied: true });
  return (
    <LoadedPage content={content} offlineNotice="Hors connexion : copie gardée sur ce téléphone.">
      {(course) => {
        // The tile's title stands in where the course brings none of its own; the test gets the
        // same one.
        const title = course.title ?? tileTitle;
        // Serves both the button here and the end of the reader, which receives it as `onTest`.
        const takeTest = () => void app.navigator.open(routes.trainingTest, { id, title, course });
        // `start` is a place among the pages of all chapters, from 0. The reader takes
        // `pages[start]` for granted, so the start button has no action when the course has no
        // pages.
        const read = (start: number) =>
          void app.navigator.open(routes.trainingPages, { course, start, onTest: takeTest });
        return (
          <>
            <header className={css.header}>
              <AccentIconTile icon={course.icon} size={56} />
              <h2 className="heading">{title}</h2>
            </header>
            {course.hook && <p className={css.hook}>{frenchSpaces(course.hook)}</p>}
            <Facts course={course} />
            <Chapters course={course} onRead={read} />
            <div className={css.buttons}>
              <BigButton
                icon={BookOpen}
                label="Commencer la lecture"
                onTap={course.pages.length > 0 ? () => read(0) : undefined}
                testId="formation_commencer_lecture"
              />
              <BigButton
                secondary
                icon={ClipboardCheck}
                label="Passer le test"
                onTap={takeTest}
                testId="formation_passer_test"
              />
            </div>
            {course.sources.length > 0 && (
              <section className={css.sources}>
                <h3 className="title">Sources</h3>
                {course.sources.map((source) => (
                  <p key={source} className="body-text">
                    • {source}
                  </p>
                ))}
              </section>
            )}
          </>
        );
      }}
    </LoadedPage>
  );
}

/**
 * The time is compared with `undefined`, not tested for truth: a very short limit that rounds to 0
 * minutes is still announced. A test without a limit has no such chip.
 */
const Facts = ({ course: { pages, test } }: { course: Course }) => (
  <div className={css.facts}>
    <AccentChip text={counted(pages.length, 'page')} />
    <AccentChip text={frenchSpaces(`Test : ${counted(test.questions, 'question')}`)} />
    {test.minutes !== undefined && <AccentChip text={frenchSpaces(`Chronométré : ${test.minutes} min`)} />}
    <AccentChip tint="miel" text={`Médaille à ${test.threshold}\u00a0%`} />
  </div>
);

/**
 * Page numbers run on through the chapters: after a first chapter of three pages, the second
 * begins at 4, which is place 3. Keys are positions because titles and page ids may be empty or
 * occur twice. A chapter without pages keeps its heading but gets no card.
 */
const Chapters = ({ course, onRead }: { course: Course; onRead: (place: number) => void }) =>
  course.chapters.map((chapter, at) => (
    <section key={at} className={css.chapter}>
      <h3 className={css.chapterTitle}>{chapter.title.toLocaleUpperCase('fr')}</h3>
      {chapter.pages.length > 0 && (
        <SurfaceCard padding="4px 0">
          {chapter.pages.map(({ id, place, title }) => (
            <TapArea key={place} onTap={() => onRead(place)} testId={`formation_page_${id}`}>
              <span className={css.page}>
                <span className={css.number}>{place + 1}</span>
                <span className={css.pageTitle}>{title}</span>
                <ChevronIcon size={20} />
              </span>
            </TapArea>
          ))}
        </SurfaceCard>
      )}
    </section>
  ));
