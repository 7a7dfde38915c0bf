import type { Level } from '../../src/core/levels';
import { Draw } from '../exercises/draw';
import { readingText } from '../exercises/reading';
import { questionOf, questionToWrite, sharePoints, type Question } from './questions';
import { dictation, renumbered, sectionsOf, totalOf, type Section, type SectionLesson } from './sections';

export interface SubjectWish {
  readonly level: Level;
  /** Every lesson of the level. */
  readonly lessons: readonly SectionLesson[];
  readonly chosen: readonly SectionLesson[];
  /** How many exercises each paper gets; papers that are not named stay away. */
  readonly counts: Readonly<Record<string, number>>;
  /** Parts without a chosen lesson get a basic exercise. */
  readonly complete: boolean;
  /** A class writes one text, which counts for as much as the questions in whose place it stands. */
  readonly oneText?: boolean;
  /** Another one draws other exercises. */
  readonly seed: number;
}
const leastInPaper = 10;
/** The week from which every level has one. */
const firstDictation = 9;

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

function paperOf({ name, parts }: Section, wish: SubjectWish, draw: Draw) {
  const { level, chosen, counts, complete } = wish;
  const reading = readingOf(wish);
  // letters and sounds can be asked without their text
  const askedOf = (lesson: SectionLesson): readonly SectionLesson[] => {
    if (!isReading(lesson) || lesson.lesson.week === reading?.lesson.week) return [lesson];
    const exercises = lesson.exercises.filter(({ texte }) => !texte);
    return exercises.length > 0 ? [{ ...lesson, exercises }] : [];
  };
  const taken = parts.map(({ disciplines }) =>
    chosen.filter(({ discipline }) => disciplines.includes(discipline)).flatMap(askedOf),
  );
  const shares = shareOut(level.startsWith('CM') ? leastInPaper : counts[name]!, taken);
  const drawn = parts.map(({ title, disciplines }, index) => {
    const basic = complete ? basicLesson(wish, disciplines) : undefined;
    const own = taken[index]!;
    const isText = wish.oneText && !level.startsWith('CP') && disciplines.includes('Expression écrite');
    const weight = own.length > 0 && isText ? shares[index]! : 1;
    return {
      title,
      weight,
      questions: own.length > 0 ? draws(own, shares[index]! / weight, draw) : basic ? draws([basic], 1, draw) : [],
    };
  });
  const shared = drawn.reduce((sum, { questions, weight }) => sum + questions.length * weight, 0);
  const points = [...sharePoints(totalOf(level, name), shared)];
  const pointsOf = (weight: number) => points.splice(0, weight).reduce((sum, some) => sum + some, 0);
  const parties = drawn
    .filter(({ questions }) => questions.length > 0)
    .map(({ title, questions, weight }, index) =>
      partOf(
        renumbered(title, index),
        questions.map((question) => ({ ...question, points: pointsOf(weight) })),
      ),
    );
  const text = name === 'Français' && reading ? readingText(level, reading.lesson.week) : undefined;
  return {
    cle: name.toLowerCase(),
    titre: name,
    texte: text ? { titre: text.titre, texte: text.texte, source: '' } : null,
    page_eleve: null,
    parties,
  };
}

/** The lesson whose text stands in the paper: only questions about it can be asked. */
const readingOf = (wish: SubjectWish): SectionLesson | undefined =>
  wish.chosen.findLast(isReading) ?? (wish.complete ? basicLesson(wish, ['Lecture']) : undefined);
const isReading = ({ discipline }: SectionLesson): boolean => discipline === 'Lecture';

/** The last lesson before the test that has exercises; at the beginning of the year, the first to come. */
function basicLesson({ lessons, chosen }: SubjectWish, disciplines: readonly string[]): SectionLesson | undefined {
  const week = lastWeek(chosen);
  const known = lessons.filter(({ exercises, discipline }) => disciplines.includes(discipline) && exercises.length > 0);
  return known.findLast(({ lesson }) => lesson.week <= week) ?? known[0];
}

/** The exercises of a paper, over the parts that have lessons. */
function shareOut(count: number, parts: readonly (readonly SectionLesson[])[]): readonly number[] {
  const filled = parts.filter((lessons) => lessons.length > 0).length;
  let place = 0;
  return parts.map((lessons) =>
    lessons.length === 0 ? 0 : Math.floor(count / filled) + (place++ < count % filled ? 1 : 0),
  );
}

const partOf = (titre: string, questions: readonly Question[]) => ({
  titre,
  detail: '',
  points: questions.reduce((sum, { points }) => sum + points, 0),
  enonce: '',
  questions,
});

/**
 * As many questions as wanted, from each lesson in turn. In each turn, the lessons that can ask for something new come
 * first. A lesson without exercises asks the teacher for its question.
 */
function draws(lessons: readonly SectionLesson[], count: number, draw: Draw): Question[] {
  const left = lessons.map((lesson) =>
    lesson.exercises.length > 0 ? draw.shuffled(lesson.exercises).map(questionOf) : [questionToWrite(lesson)],
  );
  const found: Question[] = [];
  const take = (questions: Question[], place: number) => {
    const [question] = questions.splice(place, 1);
    if (question && found.length < count && !found.some((before) => isSame(before, question))) found.push(question);
  };
  while (found.length < count && left.some((questions) => questions.length > 0)) {
    const late = left.filter((questions) => {
      const other = questions.findIndex(({ consigne }) => !found.some((before) => before.consigne === consigne));
      if (other >= 0) take(questions, other);
      return other < 0;
    });
    for (const questions of late) take(questions, 0);
  }
  return found;
}
/** Lessons of one week share their text, and what is asked of it. */
const isSame = (one: Question, other: Question): boolean =>
  !one.a_completer && one.consigne === other.consigne && one.corrige === other.corrige;

function dictationOf(wish: SubjectWish) {
  const { level, chosen } = wish;
  const week = lastWeek(chosen);
  // never the text that pupils have before their eyes
  const [text] = [week, week - 1, week + 1, firstDictation, firstDictation + 1]
    .filter((each) => each !== readingOf(wish)?.lesson.week)
    .flatMap((each) => readingText(level, each) ?? []);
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
