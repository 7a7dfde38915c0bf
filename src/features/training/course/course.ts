/*
 * Turns the backend's JSON for one course into a typed `Course`. `readCourse` goes through the
 * chapters in order, has `readPage` read their pages and then lays these out in one flat list as
 * well. Both views hold the same page objects.
 */
import { listIn, mapIn, mapsIn, numberIn, textOf, type JsonMap } from '../../../data/json';
import type { Icon } from '../../../ui/icons/AppIcon';
import { iconForName, thresholdIn, usualQuestions } from '../catalogue';

/** One course: what it teaches, and what its test asks for. */
export interface Course {
  readonly title: string | undefined;
  readonly icon: Icon;
  readonly hook: string;
  readonly chapters: readonly { readonly title: string; readonly pages: readonly CoursePage[] }[];
  /** Those of all chapters, as they are read. */
  readonly pages: readonly CoursePage[];
  readonly test: CourseTest;
  readonly sources: readonly string[];
}
export interface CoursePage {
  readonly id: string;
  /** Its place among all pages, from 0. */
  readonly place: number;
  readonly chapter: string;
  readonly title: string;
  readonly hook: string;
  readonly blocks: readonly JsonMap[];
  readonly source: string;
}
export interface CourseTest {
  readonly questions: number;
  /** In percent. */
  readonly threshold: number;
  /** Nothing where it is not timed. */
  readonly minutes: number | undefined;
}

export function readCourse({ titre, icone, accroche, chapitres, test, sources }: JsonMap): Course {
  // Counts on across chapters: with two pages and then three, the places are 0 and 1, then 2, 3
  // and 4. Since `flatMap` keeps that order, `pages[n].place` is `n`, which the reader relies on
  // when a page is opened by its place.
  let place = 0;
  const chapters = mapsIn(chapitres).map((chapter) => {
    const title = textOf(chapter['titre']) ?? '';
    return { title, pages: mapsIn(chapter['pages']).map((page) => readPage(page, title, place++)) };
  });
  return {
    title: textOf(titre),
    icon: iconForName(icone),
    hook: textOf(accroche) ?? '',
    chapters,
    pages: chapters.flatMap(({ pages }) => pages),
    test: readTest(mapIn(test)),
    sources: listIn(sources).map(String),
  };
}

const readPage = (page: JsonMap, chapter: string, place: number): CoursePage => ({
  id: textOf(page['id']) ?? '',
  place,
  chapter,
  title: textOf(page['titre']) ?? '',
  hook: textOf(page['accroche']) ?? '',
  blocks: mapsIn(page['sections']),
  source: textOf(page['source']) ?? '',
});

/**
 * The limit comes in seconds and is rounded to whole minutes: 1200 gives 20, and 90 gives 2.
 * Without a number there it stays `undefined`, meaning untimed.
 */
function readTest({ nb_questions, seuil, chronometre_s }: JsonMap): CourseTest {
  const seconds = numberIn(chronometre_s);
  return {
    questions: numberIn(nb_questions) ?? usualQuestions,
    threshold: thresholdIn(seuil),
    minutes: seconds === undefined ? undefined : Math.round(seconds / 60),
  };
}
