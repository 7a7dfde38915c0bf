import { textOf, type JsonMap } from '../../src/data/json';
import {
  effectiveQuestionPoints,
  formatSubjectPoints,
  letterAt,
  parseSubjectPoints,
  partTotal,
  printedParts,
  readTests,
  testTotal,
  type SubjectElement,
  type SubjectQuestion,
  type SubjectTest,
} from '../../src/features/testSubjects';
import { listOf, operations, toJoin, type PrintedBlock, type PrintedFile } from '../printing/printed';
import { readSquares } from '../../src/core/squares';

/** A test on paper: a sheet for each of its papers, then what the teacher corrects with. */
export function printedSubject(subject: JsonMap): PrintedFile {
  let last = 0;
  const tests = readTests(subject, () => String(++last));
  const level = textOf(subject['niveau']) ?? '';
  return {
    title: `Évaluation ${level}`.trim(),
    large: level.startsWith('CP'),
    blocks: [
      ...tests.flatMap((test, index) => [...(index > 0 ? [page] : []), ...sheetOf(test, level)]),
      page,
      { kind: 'title', text: `Corrigé et barème ${level}`.trim() },
      ...tests.flatMap(keyOf),
    ],
  };
}
const page: PrintedBlock = { kind: 'page' };

function sheetOf(test: SubjectTest, level: string): readonly PrintedBlock[] {
  const head: PrintedBlock[] = [
    { kind: 'form', text: `École : ${'…'.repeat(26)}   Date : ${'…'.repeat(12)}` },
    { kind: 'form', text: `Nom et prénoms : ${'…'.repeat(38)}` },
    { kind: 'title', text: `${test.titre} ${level} — noté sur ${formatSubjectPoints(testTotal(test))}` },
  ];
  const parts = printedParts(test);
  const all = parts.flatMap(({ questions }) => questions);
  const dictated = test.page_eleve === 'lignes' ? dictatedOf(all) : undefined;
  const isAlone = dictated && all.length === 1 && isOnlyHeard(dictated) && !parts.some(({ enonce }) => enonce.trim());
  if (isAlone) return [...head, ...linesFor(dictated).elements.flatMap(elementOf)];
  const text: PrintedBlock[] = test.texte
    ? [
        { kind: 'strong', text: test.texte.titre },
        ...paragraphs(test.texte.texte),
        ...(test.texte.source ? [{ kind: 'small', text: test.texte.source } as const] : []),
      ]
    : [];
  return [
    ...head,
    ...text,
    ...parts.flatMap((part) => [
      { kind: 'heading', text: `${part.titre} (${points(partTotal(part))})` } as const,
      ...[part.detail, part.enonce].filter(Boolean).flatMap(paragraphs),
      ...part.questions.flatMap((question, index) =>
        questionOf(question === dictated ? linesFor(question) : question, index),
      ),
    ]),
  ];
}

/** What is dictated, whatever else the teacher asks with it: the bank's own text, else what asks for no other answer. */
const dictatedOf = (questions: readonly SubjectQuestion[]): SubjectQuestion | undefined =>
  questions.find(({ origine }) => origine) ?? questions.find(isOnlyHeard) ?? questions[0];
const isOnlyHeard = ({ consigne, elements, sous_questions }: SubjectQuestion): boolean =>
  sous_questions.length === 0 &&
  (elements.length === 0 || (!consigne.trim() && elements.every(({ t }) => t === 'lignes')));

/** A text takes half a page, which stands above all else. */
function linesFor(dictated: SubjectQuestion): SubjectQuestion {
  const [first, ...others] = dictated.elements;
  const own = first?.t === 'lignes' ? first : undefined;
  const lines = { id: '', t: 'lignes', text: '', right: '', f: '', n: Math.max(16, own?.n ?? 0) };
  return { ...dictated, elements: [lines, ...(own ? others : dictated.elements)] };
}

const points = (count: number) => `${formatSubjectPoints(count)}\u00A0${count >= 2 ? 'points' : 'point'}`;
const paragraphs = (text: string) => text.split('\n').map((line) => ({ kind: 'plain', text: line }) as const);

const questionOf = (question: SubjectQuestion, index: number): readonly PrintedBlock[] => [
  { kind: 'strong', text: `${index + 1}. ${question.consigne}${inBrackets(effectiveQuestionPoints(question))}` },
  ...question.elements.flatMap(elementOf),
  ...question.sous_questions.flatMap((part, place): PrintedBlock[] => [
    { kind: 'plain', text: `${letterAt(place)} ${part.consigne}${pointsOf(part)}`, indented: true },
    { kind: 'lines', count: part.lignes },
  ]),
];
/** Where the teacher gave it some. */
const inBrackets = (count: number | undefined): string => (count ? ` (${points(count)})` : '');
const pointsOf = ({ points: typed }: { readonly points: string }): string => inBrackets(parseSubjectPoints(typed));

function elementOf({ t, text, right, n, f }: SubjectElement): readonly PrintedBlock[] {
  const lines = text.split('\n').filter((line) => line.trim());
  switch (t) {
    case 'texte':
      // its parts stay together on a page
      return paragraphs(text).map((block) => ({
        ...block,
        indented: lines.length > 1 && /^[a-h]\) /.test(block.text),
      }));
    case 'liste':
      return listOf(lines);
    case 'cases':
      return [{ kind: 'plain', text: lines.map((line) => `☐\u00A0${line}`).join('     '), indented: true }];
    case 'operations':
      return operations(lines);
    case 'tableau':
      return [tableOf(lines)];
    case 'relier':
      return [toJoin(lines, right.split('\n'))];
    case 'lignes':
      return [{ kind: 'lines', count: n }];
    case 'cadre':
      return [{ kind: 'frame', rows: n }];
    case 'figure':
      return [{ kind: 'squares', rows: readSquares(f) }];
    default:
      return [];
  }
}

const tableOf = (lines: readonly string[]): PrintedBlock => ({
  kind: 'table',
  rows: lines.map((line) => line.split('|').map((cell) => cell.trim())),
});

const keyOf = (test: SubjectTest): readonly PrintedBlock[] => [
  { kind: 'heading', text: `${test.titre} — noté sur ${formatSubjectPoints(testTotal(test))}` },
  ...printedParts(test).flatMap((part) => [
    { kind: 'strong', text: part.titre } as const,
    ...part.questions.flatMap((question, index): PrintedBlock[] => [
      ...answerOf(`${index + 1}.${inBrackets(effectiveQuestionPoints(question))}`, question.corrige),
      ...question.sous_questions.map((sub, place): PrintedBlock => ({
        kind: 'plain',
        text: `${letterAt(place)}${pointsOf(sub)} ${sub.corrige}`,
        indented: true,
      })),
    ]),
  ]),
];

/** Each line as it was typed. */
function answerOf(number: string, answer: string): readonly PrintedBlock[] {
  const lines = answer.split('\n').filter((line) => line.trim());
  const rows = lines.filter((line) => line.includes('|'));
  if (rows.length < 2) return paragraphs(`${number} ${lines.join('\n')}`);
  const others = lines.filter((line) => !rows.includes(line));
  return [...paragraphs(number), tableOf(rows), ...others.flatMap(paragraphs)];
}
