/*
 * Turns the backend's JSON of a subject into the tree that the editor changes, and back again.
 * Reading goes down from tests to parts, questions and elements, gives each node an id and
 * flattens lists and tables into text with one item per line; writing splits that text again and
 * leaves the ids out. Points are text in the tree and numbers in the JSON. The head has no place
 * in the tree, so whoever calls `writeSubject` must hand it back.
 */
import { isJsonMap, listIn, mapsIn, type JsonMap } from '../../../data/json';
import { formatSubjectPoints, parseSubjectPoints } from './points';
import type {
  NewId,
  SubjectElement,
  SubjectPart,
  SubjectQuestion,
  SubjectSubQuestion,
  SubjectTest,
} from './subjectTree';

// A test as the backend sends and prints it. Whatever is missing or malformed in it reads as empty.

const headKeys = ['format', 'version', 'niveau', 'graine', 'lecons_choisies', 'avertissements'];

/** What the backend says of the whole subject, as it came. */
export const readSubjectHead = (subject: JsonMap): JsonMap =>
  Object.fromEntries(headKeys.filter((key) => key in subject).map((key) => [key, subject[key]]));

/**
 * A `texte` that is no map, and a missing `page_eleve`, become null rather than an empty text, and
 * are written back as null.
 */
export const readTests = (subject: JsonMap, newId: NewId): readonly SubjectTest[] =>
  mapsIn(subject['epreuves']).map((test) => ({
    id: newId(),
    cle: textIn(test['cle']),
    titre: textIn(test['titre']),
    texte: isJsonMap(test['texte'])
      ? {
          titre: textIn(test['texte']['titre']),
          texte: textIn(test['texte']['texte']),
          source: textIn(test['texte']['source']),
        }
      : null,
    page_eleve: textOrNull(test['page_eleve']),
    parts: mapsIn(test['parties']).map((part) => readPart(part, newId)),
  }));

const readPart = (part: JsonMap, newId: NewId): SubjectPart => ({
  id: newId(),
  titre: textIn(part['titre']),
  detail: textIn(part['detail']),
  enonce: textIn(part['enonce']),
  points: pointsIn(part),
  questions: mapsIn(part['questions']).map((question) => readQuestion(question, newId)),
});

const readQuestion = (question: JsonMap, newId: NewId): SubjectQuestion => ({
  id: newId(),
  consigne: textIn(question['consigne']),
  points: pointsIn(question),
  corrige: textIn(question['corrige']),
  elements: mapsIn(question['elements']).map((element) => readElement(element, newId)),
  sous_questions: mapsIn(question['sous_questions']).map((part) => ({
    id: newId(),
    consigne: textIn(part['consigne']),
    points: pointsIn(part),
    corrige: textIn(part['corrige']),
    lignes: linesToWrite(part['lignes'], mostBelowPart),
  })),
  origine: textOrNull(question['origine']),
  a_completer: question['a_completer'] === true,
  aide: textIn(question['aide']),
});

/**
 * Fills every field whatever the kind, so that the editor never meets a missing one. A table
 * [["a","b"],["c","d"]] becomes the two lines "a | b" and "c | d", which `writeElement` splits at
 * the bars.
 */
function readElement(element: JsonMap, newId: NewId): SubjectElement {
  const t = textIn(element['t']);
  const { v, a, b } = element;
  const text =
    t === 'texte'
      ? textIn(v)
      : t === 'tableau'
        ? listIn(v)
            .map((row) => listIn(row).map(textIn).join(' | '))
            .join('\n')
        : linesIn(t === 'relier' ? a : v);
  return {
    id: newId(),
    t,
    text,
    right: t === 'relier' ? linesIn(b) : '',
    f: textIn(element['f']),
    n: linesToWrite(element['n'], mostLines),
  };
}

/**
 * `format` stands after the spread so that it wins over the one in `head`. Points that are not yet
 * a number, such as a field left half typed, are written as 0.
 */
export const writeSubject = (head: JsonMap, tests: readonly SubjectTest[]): JsonMap => ({
  ...head,
  format: 'sujet_editable',
  epreuves: tests.map(({ cle, titre, texte, page_eleve, parts }) => ({
    cle,
    titre,
    texte,
    page_eleve,
    parties: parts.map((part) => ({
      titre: part.titre,
      detail: part.detail,
      points: parseSubjectPoints(part.points) ?? 0,
      enonce: part.enonce,
      questions: part.questions.map(writeQuestion),
    })),
  })),
});

/** Whoever wrote them may have put their members in another order. */
export function isSameSubject(one: JsonMap, other: JsonMap): boolean {
  // Both go through the same reading and writing, which sets the keys of tests, parts and
  // questions in one order and fills in defaults; the strings can then be compared. Ids are not
  // written, so an empty one for all does no harm.
  const [first, second] = [one, other].map((subject) =>
    JSON.stringify(
      writeSubject(
        readSubjectHead(subject),
        readTests(subject, () => ''),
      ),
    ),
  );
  return first === second;
}

/**
 * An empty `aide` spreads to nothing and leaves the key out, so a question without it and one with
 * an empty one are written alike.
 */
const writeQuestion = (question: SubjectQuestion): JsonMap => ({
  consigne: question.consigne,
  points: parseSubjectPoints(question.points) ?? 0,
  elements: question.elements.map(writeElement),
  sous_questions: question.sous_questions.map(writeSubQuestion),
  corrige: question.corrige,
  origine: question.origine,
  a_completer: question.a_completer,
  ...(question.aide && { aide: question.aide }),
});

const writeSubQuestion = ({ consigne, points, lignes, corrige }: SubjectSubQuestion): JsonMap => ({
  consigne,
  points: parseSubjectPoints(points) ?? 0,
  lignes: linesToWrite(lignes, mostBelowPart),
  corrige,
});

/**
 * Writes only the fields that belong to the kind. Kinds not listed here, figures among them, keep
 * just `t` and `f`.
 */
function writeElement({ t, text, right, f, n }: SubjectElement): JsonMap {
  switch (t) {
    case 'texte':
      return { t, v: text };
    case 'liste':
    case 'cases':
    case 'operations':
      return { t, v: linesOf(text) };
    case 'tableau': {
      const rows = linesOf(text).map((line) => line.split('|').map((cell) => cell.trim()));
      // A table keeps at least one row with one cell, even when its text is empty.
      return { t, v: rows.length > 0 ? rows : [['']] };
    }
    case 'relier':
      return { t, a: linesOf(text), b: linesOf(right) };
    case 'lignes':
    case 'cadre':
      return { t, n: linesToWrite(n, mostLines) };
    default:
      return { t, f };
  }
}

const textIn = (value: unknown): string => textOrNull(value) ?? '';
/**
 * Numbers and booleans become their text, 5 giving "5"; maps and lists become their JSON instead
 * of "[object Object]".
 */
const textOrNull = (value: unknown): string | null => {
  if (value === undefined || value === null) return null;
  return typeof value === 'object' ? JSON.stringify(value) : String(value as string);
};
const linesIn = (value: unknown): string => listIn(value).map(textIn).join('\n');
/** A page of them; below a part of a question half as many. */
const mostLines = 40;
const mostBelowPart = 20;
/**
 * Cuts off decimals and keeps the count between 0 and `most`: with 40, 2.7 gives 2, -3 gives 0 and
 * 55 gives 40. What is no number, "3" included, gives 1.
 */
const linesToWrite = (value: unknown, most: number): number =>
  typeof value === 'number' ? Math.min(Math.max(Math.trunc(value), 0), most) : 1;
const pointsIn = ({ points }: JsonMap): string => formatSubjectPoints(typeof points === 'number' ? points : 0);

const linesOf = (text: string): string[] =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
