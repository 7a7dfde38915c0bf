import { monthlyPrefix, subjectTotalsFor, type SubjectTotals } from '../../src/core/evaluations';
import type { Level } from '../../src/core/levels';
import { isSameSubject, readLesson } from '../../src/data/timetableLessons';
import { dictation, sectionsOf, type Section } from './sections';

/** What a level marks in a month, where the class has changed nothing. */
const usualTotals = (level: Level): SubjectTotals => subjectTotalsFor(level, `${monthlyPrefix}Novembre`) ?? {};

/** The papers of a composition: all that the level has, but for those of which the class marks nothing. */
export function markedPapers(level: Level, totals: SubjectTotals = usualTotals(level)): readonly Section[] {
  const papers = sectionsOf(level).filter(({ onlyChosen }) => !onlyChosen);
  const marked = Object.keys(totals).flatMap(
    // a name that only the teacher understands may be for any of them
    (subject) => papersFor(level, subject) ?? papers.filter((paper) => paper.subject in usualTotals(level)),
  );
  return papers.filter((paper) => marked.includes(paper));
}

/** Out of what the class marks a paper; as its level does where it has several subjects for it, or none. */
export function totalOf(level: Level, paper: Section, totals: SubjectTotals = {}): number {
  const own = Object.keys(totals).filter((subject) => papersFor(level, subject)?.[0] === paper);
  const usual = usualTotals(level)[paper.subject] ?? 10;
  return totals[paper.subject] ?? (own.length === 1 ? totals[own[0]!]! : usual);
}

/**
 * Those that ask what a class marks under a name, be it « Calcul » for mathematics or « Grammaire » beside « Orthographe »;
 * nothing where the name cannot be read.
 */
function papersFor(level: Level, subject: string): readonly Section[] | undefined {
  const papers = sectionsOf(level);
  const named = papers.filter((paper) => paper.subject === subject);
  const { subjects } = readLesson(subject, level);
  if (named.length > 0 || subjects.length === 0) return named.length > 0 ? named : undefined;
  return papers.filter((paper) =>
    askedIn(paper, level).some((asked) => subjects.some((marked) => isSameSubject(asked, marked))),
  );
}

const askedIn = ({ name, subject, parts }: Section, level: Level) =>
  [subject, ...parts.flatMap(({ disciplines }) => disciplines), ...(name === dictation ? ['Orthographe'] : [])]
    .flatMap((asked) => readLesson(asked, level).subjects)
    // « Exploitation de texte » by itself would be all of French
    .filter(({ discipline, subSubject }) => discipline !== 'Francais' || subSubject !== undefined);
