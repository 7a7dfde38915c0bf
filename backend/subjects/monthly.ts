import { isPreparatoryLevel, type Level } from '../../src/core/levels';
import { composeSubject, type ComposedSubject, type SubjectWish } from './compose';
import { Asked } from './drawing';
import { markedPapers } from './marks';
import type { SectionLesson } from './sections';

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
  // the smallest write as much as a sheet holds
  const countOf = (name: string) => (name === 'Expression écrite' ? 3 : isPreparatoryLevel(level) ? 4 : 8);
  const counts = Object.fromEntries(markedPapers(level, totals).map(({ name }) => [name, countOf(name)]));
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
      week: last!,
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
