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
  tokenizeUnderlines,
  type SubjectElement,
  type SubjectQuestion,
  type SubjectTest,
} from '../../src/features/testSubjects';
import { listOf, operations, tableOf, toJoin, type PrintedBlock, type PrintedFile } from '../printing/printed';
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
    { kind: 'title', text: `${test.titre} ${level}${outOf(test)}` },
  ];
  const parts = printedParts(test);
  const { dictated, isAlone } = dictatedIn(test);
  if (dictated && isAlone) return [...head, ...linesFor(dictated).elements.flatMap(elementOf)];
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
      { kind: 'heading', text: `${part.titre}${inBrackets(partTotal(part))}` } as const,
      ...[part.detail, part.enonce].filter(Boolean).flatMap(paragraphs),
      ...part.questions.flatMap((question, index) =>
        questionOf(question === dictated ? linesFor(question) : question, index),
      ),
    ]),
  ];
}

/** What is dictated, whatever else the teacher asks with it: the bank's own text, else what has lines alone. */
function dictatedIn(test: SubjectTest) {
  if (test.page_eleve !== 'lignes') return {};
  const parts = printedParts(test);
  const all = parts.flatMap(({ questions }) => questions);
  const isAsked = ({ consigne }: SubjectQuestion) => all.length > 1 && consigne.trim() !== '';
  const dictated =
    all.find(({ origine }) => origine) ?? all.find((question) => hasLinesAlone(question) && !isAsked(question));
  /** Pupils get nothing but lines: what they are to do stands on the teacher's page. */
  const isAlone = all.length === 1 && isOnlyHeard(all[0]!) && !parts.some(({ enonce }) => enonce.trim());
  return { dictated, isAlone };
}
const hasLinesAlone = ({ elements, sous_questions }: SubjectQuestion): boolean =>
  sous_questions.length === 0 && elements.every(({ t }) => t === 'lignes');
const isOnlyHeard = (question: SubjectQuestion): boolean =>
  hasLinesAlone(question) && (question.elements.length === 0 || !question.consigne.trim());

/** A text takes half a page, which stands above all else; one with gaps is written in them. */
function linesFor(dictated: SubjectQuestion): SubjectQuestion {
  if (dictated.elements.some(({ text }) => hasGap(text))) return dictated;
  const [first, ...others] = dictated.elements;
  const own = first?.t === 'lignes' ? first : undefined;
  const lines = { id: '', t: 'lignes', text: '', right: '', f: '', n: Math.max(16, own?.n ?? 0) };
  return { ...dictated, elements: [lines, ...(own ? others : dictated.elements)] };
}

/** As teachers type it; « __mot__ » is underlined, and three dots after a word may only end a sentence. */
function hasGap(text: string): boolean {
  const plain = tokenizeUnderlines(text).map((token) => (token.underlined ? 'mot' : token.text));
  return /_{2}|(?<![\p{L}\d])(…|\.{3})|(…|\.{3})[….\p{L}]/u.test(plain.join(''));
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
/** Of a test that nobody marks, nothing is said of points. */
const outOf = (test: SubjectTest): string =>
  testTotal(test) ? ` — noté sur ${formatSubjectPoints(testTotal(test))}` : '';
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
      return lines.length > 0 ? [tableOf(lines)] : []; // Word refuses one without rows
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

const keyOf = (test: SubjectTest): readonly PrintedBlock[] => [
  { kind: 'heading', text: `${test.titre}${outOf(test)}` },
  ...printedParts(test).flatMap((part) => [
    { kind: 'strong', text: part.titre } as const,
    ...part.questions.flatMap((question, index): PrintedBlock[] => [
      ...answerOf(
        `${index + 1}.${inBrackets(effectiveQuestionPoints(question))}`,
        dictatedIn(test).isAlone ? `${question.consigne}\n${question.corrige}` : question.corrige,
      ),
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
