import type { Level } from '../../src/core/levels';
import { Draw } from '../exercises/draw';
import { readingText } from '../exercises/reading';
import { questionOf, questionToWrite, sharePoints, type Question } from './questions';
import { dictation, sectionsOf, totalOf, type Section, type SectionLesson } from './sections';

export interface SubjectWish {
  readonly level: Level;
  /** Every lesson of the level. */
  readonly lessons: readonly SectionLesson[];
  readonly chosen: readonly SectionLesson[];
  /** How many exercises each paper gets; papers that are not named stay away. */
  readonly counts: Readonly<Record<string, number>>;
  /** Parts without a chosen lesson get a basic exercise. */
  readonly complete: boolean;
  /** Another one draws other exercises. */
  readonly seed: number;
}
const leastInPaper = 10;

/** A test to change and to print. */
export function composeSubject(wish: SubjectWish) {
  const { level, chosen, counts, seed } = wish;
  const draw = new Draw(String(seed));
  const papers = sectionsOf(level).filter(({ name }) => counts[name]);
  const tests = papers.map((paper) => (paper.name === dictation ? dictationOf(wish) : paperOf(paper, wish, draw)));
  const missing = tests
    .flatMap(({ parties }) => parties.flatMap(({ questions }) => questions))
    .filter(({ a_completer }) => a_completer).length;
  return {
    format: 'sujet_editable',
    version: 1,
    niveau: level,
    graine: seed,
    lecons_choisies: chosen.map(({ lesson, discipline }) => ({ semaine: lesson.week, discipline })),
    avertissements:
      missing > 0 ? [`${missing} question(s) restent à écrire : la banque n'a pas d'exercice pour ces leçons.`] : [],
    epreuves: tests,
  };
}
export type ComposedSubject = ReturnType<typeof composeSubject>;

const lastWeek = (chosen: readonly SectionLesson[]) => Math.max(1, ...chosen.map(({ lesson }) => lesson.week));

function paperOf({ name, parts }: Section, { level, lessons, chosen, counts, complete }: SubjectWish, draw: Draw) {
  const week = lastWeek(chosen);
  const wanted = level.startsWith('CM') ? leastInPaper : counts[name]!;
  const taken = parts.map(({ disciplines }) => chosen.filter((lesson) => disciplines.includes(lesson.discipline)));
  const filled = taken.filter((those) => those.length > 0).length;
  const drawn = parts.map(({ title, disciplines }, index) => {
    const own = taken[index]!;
    const known = lessons.filter(
      ({ exercises, discipline }) => disciplines.includes(discipline) && exercises.length > 0,
    );
    const basic = known.findLast(({ lesson }) => lesson.week <= week) ?? known[0];
    const before = taken.slice(0, index).filter((those) => those.length > 0).length;
    const share = Math.floor(wanted / filled) + (before < wanted % filled ? 1 : 0);
    const questions = own.length > 0 ? draws(own, share, draw) : complete && basic ? draws([basic], 1, draw) : [];
    return { title, questions };
  });
  const shares = sharePoints(totalOf(level, name), drawn.flatMap(({ questions }) => questions).length);
  let place = 0;
  const parties = drawn
    .filter(({ questions }) => questions.length > 0)
    .map(({ title, questions }) => {
      const marked = questions.map((question) => ({ ...question, points: shares[place++]! }));
      return partOf(title, marked);
    });
  const reading = chosen.find(({ discipline }) => discipline === 'Lecture');
  const text = name === 'Français' ? readingText(level, reading?.lesson.week ?? week) : undefined;
  return {
    cle: name.toLowerCase(),
    titre: name,
    texte: text ? { titre: text.titre, texte: text.texte, source: '' } : null,
    page_eleve: null,
    parties,
  };
}

const partOf = (titre: string, questions: readonly Question[]) => ({
  titre,
  detail: '',
  points: questions.reduce((sum, { points }) => sum + points, 0),
  enonce: '',
  questions,
});

/**
 * As many questions as wanted, from each lesson in turn, and of several kinds where there are some. A lesson without
 * exercises asks the teacher for its question.
 */
function draws(lessons: readonly SectionLesson[], count: number, draw: Draw): Question[] {
  const left = lessons.map((lesson) =>
    lesson.exercises.length > 0 ? draw.shuffled(lesson.exercises).map(questionOf) : [questionToWrite(lesson)],
  );
  const found: Question[] = [];
  while (found.length < count && left.some((questions) => questions.length > 0))
    for (const questions of left) {
      if (found.length === count || questions.length === 0) continue;
      const other = questions.findIndex(({ consigne }) => !found.some((before) => before.consigne === consigne));
      const [question] = questions.splice(Math.max(0, other), 1);
      if (question && !found.some((before) => isSame(before, question))) found.push(question);
    }
  return found;
}
/** Lessons of one week share their text, and what is asked of it. */
const isSame = (one: Question, other: Question): boolean =>
  !one.a_completer && one.consigne === other.consigne && one.corrige === other.corrige;

function dictationOf({ level, chosen }: SubjectWish) {
  const week = lastWeek(chosen);
  const text = readingText(level, week) ?? readingText(level, week + 1) ?? readingText(level, 9);
  const total = totalOf(level, dictation);
  const question: Question = {
    consigne: 'Écris le texte que le maître dicte.',
    points: total,
    elements: [],
    sous_questions: [],
    corrige: text ? `${text.titre}\n${text.texte}` : '',
    origine: text?.id ?? null,
    a_completer: false,
  };
  return {
    cle: 'dictee',
    titre: dictation,
    texte: null,
    page_eleve: 'lignes',
    parties: [partOf(dictation, [question])],
  };
}
