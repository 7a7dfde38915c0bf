import { isJsonMap, listIn, mapIn, mapsIn, numberIn, textOf, type JsonMap } from '../../../data/json';

/** The questions that the backend has drawn for one test. */
export interface TestDraw {
  readonly id: string;
  readonly questions: readonly Question[];
  /** Nothing where the test is not timed. */
  readonly seconds: number | undefined;
}
export interface Question {
  readonly number: number;
  /** Several choices may be right. */
  readonly multiple: boolean;
  readonly text: string;
  readonly choices: readonly string[];
}
/** The places of the ticked choices, by the number of their question. */
export type Answers = ReadonlyMap<number, ReadonlySet<number>>;

export interface TestResult {
  readonly percentage: number;
  readonly right: number;
  readonly total: number;
  readonly passed: boolean;
  /** Its name, where this test has won it. */
  readonly newMedal: string | undefined;
  /** All courses have their medal now. */
  readonly honour: boolean;
  readonly reviews: readonly AnswerReview[];
}
export interface AnswerReview {
  readonly number: number;
  readonly right: boolean;
  readonly rightChoices: readonly unknown[];
  readonly ticked: readonly unknown[];
  readonly explanation: string;
  /** The page that explains it. */
  readonly page: { readonly id: string; readonly title: string };
}

/** Nothing where it could not be answered: without questions, or without the name under which it is sent back. */
export function readDraw({ tirage, questions, chronometre_s }: JsonMap): TestDraw | undefined {
  const id = textOf(tirage);
  const asked = mapsIn(questions).map((question, at) => ({
    number: Math.trunc(numberIn(question['numero']) ?? at + 1),
    multiple: question['type'] === 'multiple',
    text: textOf(question['enonce']) ?? '',
    choices: listIn(question['choix']).map(String),
  }));
  const seconds = Math.trunc(numberIn(chronometre_s) ?? 0);
  return id && asked.length > 0 ? { id, questions: asked, seconds: seconds > 0 ? seconds : undefined } : undefined;
}

/** What the phone kept of a test under way: written by this version or an earlier one. */
export function readBegunTest(kept: JsonMap | undefined) {
  const draw = kept?.['draw'] as TestDraw | undefined;
  if (!kept || !draw?.questions?.length) return undefined;
  const answers: Answers = new Map(
    (listIn(kept['answers']) as [number, number[]][]).map(([at, ticked]) => [at, new Set(ticked)]),
  );
  return { draw, answers, place: numberIn(kept['place']) ?? 0, deadline: numberIn(kept['deadline']) ?? 0 };
}

export function readResult(result: JsonMap): TestResult {
  const { medailles } = result;
  return {
    percentage: Math.floor(numberIn(result['pourcentage']) ?? 0),
    right: numberIn(result['justes']) ?? 0,
    total: numberIn(result['total']) ?? 0,
    passed: result['reussi'] === true,
    newMedal: result['nouvelle_medaille'] === true ? (textOf(result['medaille']) ?? 'médaille du module') : undefined,
    honour: isJsonMap(medailles) && medailles['speciale'] === true,
    reviews: mapsIn(result['details']).map(readReview),
  };
}

function readReview({ numero, juste, bonnes, cochees, explication, revoir }: JsonMap): AnswerReview {
  const page = mapIn(revoir);
  return {
    number: Math.trunc(numberIn(numero) ?? 0),
    right: juste === true,
    rightChoices: listIn(bonnes),
    ticked: listIn(cochees),
    explanation: textOf(explication) ?? '',
    page: { id: textOf(page['page']) ?? '', title: textOf(page['titre']) ?? '' },
  };
}
