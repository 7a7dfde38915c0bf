import { isPreparatoryLevel, type Level } from '../../src/core/levels';
import { composeSubject, totalsOf, type ComposedSubject, type SubjectWish } from './compose';
import { Asked } from './drawing';
import { sectionsOf, type SectionLesson } from './sections';

const weeksOfYear = 32;

/**
 * One of the ten compositions that each level has ready-made, from 1. Those before it are made too: it asks nothing again
 * as long as there is something else to ask.
 */
export function monthlyComposition(
  level: Level,
  lessons: readonly SectionLesson[],
  number: number,
  { totals, dictations }: Pick<SubjectWish, 'totals' | 'dictations'> = {},
): ComposedSubject {
  // a paper that the class has no marks in would be corrected for nothing
  const marked = totals ?? totalsOf(level);
  const papers = sectionsOf(level).filter(({ subject, onlyChosen }) => !onlyChosen && Object.hasOwn(marked, subject));
  // the smallest write as much as a sheet holds
  const countOf = (name: string) => (name === 'Expression écrite' ? 3 : isPreparatoryLevel(level) ? 4 : 8);
  const counts = Object.fromEntries(papers.map(({ name }) => [name, countOf(name)]));
  const compose = (month: number, origins: readonly string[]) => {
    const [first, last] = [month - 1, month].map((each) => Math.round((each * weeksOfYear) / 10));
    const chosen = lessons.filter(
      ({ lesson, exercises }) => exercises.length > 0 && lesson.week > first! && lesson.week <= last!,
    );
    const known = new Asked(origins, lessons);
    const wish = {
      level,
      lessons,
      chosen,
      counts,
      totals,
      dictations,
      known,
      complete: true,
      monthly: true,
      seed: month,
    };
    return composeSubject(wish);
  };
  const asked: string[] = [];
  for (let month = 1; month < number; month++) asked.push(...originsIn(compose(month, asked)));
  return compose(number, asked);
}

const originsIn = ({ epreuves }: ComposedSubject): readonly string[] =>
  epreuves
    .flatMap(({ parties }) => parties.flatMap(({ questions }) => questions))
    .flatMap(({ origine }) => origine ?? []);
