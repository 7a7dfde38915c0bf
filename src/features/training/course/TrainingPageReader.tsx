/*
 * Steps through the pages of a loaded course, with one number, `place`, as its whole state.
 * Header, progress bar, article and foot are all derived from it. The foot moves it by one, and on
 * the last page offers the test instead.
 */
import { useState } from 'react';
import { useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ContentArticle } from '../../../ui/articles/ContentArticle';
import { StepFoot } from '../StepFoot';
import type { Course } from './course';
import css from './TrainingPageReader.module.css';

interface CourseReaderProps {
  course: Course;
  /**
   * From 0, and within `course.pages`. It only sets the first page: a later change of it has no
   * effect.
   */
  start: number;
  /** After the last page, once the reader is closed. */
  onTest: () => void;
}

/** The pages of a course, one after the other. */
export default function TrainingPageReader({ course, start, onTest }: CourseReaderProps) {
  const { close } = useRoute();
  const [place, setPlace] = useState(start);
  const { pages } = course;
  // `place` can't leave the list by the buttons: there is no step back at 0 and none forward at
  // the last page. An empty course would fail here.
  const { chapter, title, hook, blocks, source } = pages[place]!;
  // The reader closes first, so that the test isn't opened on top of it.
  const goToTest = () => {
    close();
    onTest();
  };
  return (
    <Page
      contentKey={String(place)}
      header={
        <>
          <ScreenHeader title={course.title ?? 'Formation continue'} />
          <ProgressBar value={(place + 1) / pages.length} label="Pages lues" />
        </>
      }
      footer={
        <StepFoot
          place={place}
          previous={{ onTap: place > 0 ? () => setPlace(place - 1) : undefined, testId: 'formation_page_precedente' }}
          next={
            place === pages.length - 1
              ? { label: 'Passer le test', onTap: goToTest, testId: 'formation_page_test' }
              : { label: 'Suivante', onTap: () => setPlace(place + 1), testId: 'formation_page_suivante' }
          }
        />
      }
    >
      <ContentArticle
        place={`${chapter.toLocaleUpperCase('fr')} · PAGE ${place + 1}/${pages.length}`}
        title={title}
        hook={hook}
        blocks={blocks}
      >
        {source && <p className={css.source}>{frenchSpaces(`Source : ${source}`)}</p>}
      </ContentArticle>
    </Page>
  );
}
