import { drawnIn, linesFor } from '../../src/core/answerRoom';
import { setOut } from '../printing/printed';
import type { BankExercise, Block } from './exercise';
import { gap } from './filled';
import { forms } from './letters';
import { figure } from './squaredFigure';

/** A frame to draw in is as high as so many lines. */
export type PaperBlock = Block | readonly ['cadre', number];

interface Paper {
  readonly consigne: string;
  readonly sujet: readonly PaperBlock[];
  readonly corrige: readonly Block[];
}

/** An exercise as it is handed out: with room for all that pupils write, draw or work out. */
export const onPaper = ({ consigne, sujet, corrige }: BankExercise): Paper =>
  [heard, operationsSetOut, squaredPaper, listed, drawn, gapsToFill, linesBelow, drawnInStory].reduce<Paper>(
    (paper, change) => change(paper),
    { consigne, sujet, corrige },
  );

const withSubject = (paper: Paper, change: (block: PaperBlock) => PaperBlock): Paper => ({
  ...paper,
  sujet: paper.sujet.map(change),
});

/** What pupils listen to is read from the teacher's page: theirs has a shape for each thing that is said. */
function heard(paper: Paper): Paper {
  const [block] = paper.sujet;
  if (!paper.consigne.startsWith('Écoute') || block?.[0] !== 'items') return paper;
  const said = block[1].map((item) => item.replace(` ${gap}`, ''));
  if (isSpoken(paper)) return { ...paper, sujet: [['items', said]] };
  // whoever listens to more of them knows the figures
  const names = said.length > forms.length ? said.map((_, place) => `${place + 1}.`) : forms;
  const answers = answersIn(paper.corrige).map((answer, place) =>
    block[1][place]!.includes(gap) ? missingIn(block[1][place]!, answer).join(' ') : answer,
  );
  const corrige = said.map((text, place) => `${names[place]} ${text} → ${answers[place]}`);
  // « la graine ou la plante ? » : nobody who listens can write that
  const isChoice = said.every((text) => text.includes(' ou '));
  const isWritten = block[1].some((item) => item.includes(gap));
  const place = isChoice ? '☐\u00A0☐' : gapFor(answers.map((answer) => (isMark.test(answer) ? 'o' : answer)));
  return {
    consigne: isChoice ? `${paper.consigne} Coche la première case ou la deuxième.` : paper.consigne,
    sujet: isWritten
      ? [['p', said.map((_, index) => `${names[index]}\u00A0${place}`).join('     ')]]
      : paper.sujet.slice(1),
    corrige: [['items', corrige]],
  };
}
const isMark = /^(rond|croix|\d traits?)$/;

/** Nothing is written: no test can mark it. */
export const isSpoken = ({ consigne }: Pick<Paper, 'consigne'>): boolean => consigne.startsWith('Écoute, puis dis ');

/** « Pose et effectue » : in columns, with room for the figures. */
function operationsSetOut(paper: Paper): Paper {
  if (!/^(Pose|Effectue) /.test(paper.consigne)) return paper;
  return withSubject(paper, (block) => {
    if (block[0] !== 'items' && block[0] !== 'p') return block;
    const typed = typeof block[1] === 'string' ? block[1].replace(/\.$/, '').split(/\s;\s/) : block[1];
    const operations = typed.map((text) => text.replace(/\s=(\s……)?$/, ''));
    return operations.every((text) => /[|_]/.test(setOut(text).lines.join())) ? ['operations', operations] : block;
  });
}

const emptySquares = figure(Array<string>(10).fill('.'.repeat(24)), 'quadrillage vide');

/** Squares can be counted where there are some: a sheet of paper has none on its back. */
const squaredPaper = (paper: Paper): Paper =>
  paper.consigne.startsWith('Trace ') && /carreaux|quadrillage/.test(JSON.stringify([paper.consigne, paper.sujet]))
    ? {
        ...paper,
        consigne: paper.consigne.replace(' sur ton cahier', ''),
        sujet: [...paper.sujet, emptySquares],
      }
    : paper;

/** « a) … il pleut. b) Il a lu … pages. » : each part has a line of its own, and what is missing a gap. */
function listed(paper: Paper): Paper {
  const answers = answersIn(paper.corrige);
  return withSubject(paper, (block) => {
    if (block[0] !== 'p') return block;
    const lines = partsOf(block[1].replaceAll('...', () => gap));
    const parts = lines.filter(isNamed);
    const isShort = parts.length > 1 && parts.length === answers.length && answers.every(({ length }) => length < 25);
    const isWhole = (line: string) => /[.?!»]$/.test(line);
    const ended = (line: string) =>
      isNamed(line) && !parts.slice(0, -1).every(isWhole) ? line.replace(/(?<! \p{L})\s*\.$/u, '') : line;
    const asked = (line: string) =>
      isShort && isNamed(line) && !line.includes(gap) ? `${ended(line)} ${gap}` : ended(line);
    return ['p', lines.map(asked).join('\n')];
  });
}

function drawn(paper: Paper): Paper {
  // its shapes stand in a line already
  if (!/dessine/i.test(paper.consigne) || paper.consigne.includes('encore')) return paper;
  const [lines, others] = [true, false].map((isLines) =>
    paper.sujet.filter(([kind]) => (kind === 'lignes') === isLines),
  );
  const below = paper.consigne.includes('écris') ? lines! : [];
  return { ...paper, sujet: [...others!, ['cadre', below.length > 0 ? 5 : 7], ...below] };
}

/** « Construis ce triangle, puis calcule le périmètre. » : what is drawn has room above the lines. */
function drawnInStory(paper: Paper): Paper {
  const [story, ...others] = paper.sujet;
  const thing = story?.[0] === 'p' ? drawnIn(story[1]) : undefined;
  if (!thing || !paper.consigne.startsWith('Résous')) return paper;
  // a net is as high as three faces of its solid
  const rows = thing === 'patron' ? 13 : thing === 'schéma' ? 5 : 9;
  const room: PaperBlock = /^(courbe|graphique)$/.test(thing) ? emptySquares : ['cadre', rows];
  return { ...paper, sujet: [story!, room, ...others] };
}

/** All gaps of an exercise are as wide as its longest answer takes: their width tells nothing. */
function gapsToFill(paper: Paper): Paper {
  const answers = answersIn(paper.corrige);
  const widened = (questions: readonly string[]): readonly string[] => {
    const isEach = answers.length === questions.length;
    const missing = questions.flatMap((question, place) =>
      question.includes(gap) ? (isEach ? [answers[place]!] : answers).flatMap((one) => missingIn(question, one)) : [],
    );
    const wide = gapFor(missing);
    return questions.map((question) =>
      question.replaceAll(/(?<!…)……(?!…)/g, (_, at: number) =>
        // a letter or two within a word
        /\p{L}/u.test(question.slice(Math.max(0, at - 1), at + 3)) ? gap : wide,
      ),
    );
  };
  return withSubject(paper, (block) => {
    if (block[0] === 'items') return ['items', widened(block[1])];
    if (block[0] !== 'p') return block;
    const between = block[1].match(/\n|\s;\s/g) ?? [];
    const lines = widened(block[1].split(/\n|\s;\s/));
    return ['p', lines.map((text, place) => text + (between[place] ?? '')).join('')];
  });
}

/** `m……di` and `midi` : i; `Le chat ……` and `Le chat : miaule` : miaule. */
function missingIn(question: string, right: string): readonly string[] {
  // the blanks within numbers are not the same everywhere
  const answer = right.replaceAll(/\s/g, ' ');
  const missing: string[] = [];
  let from = 0;
  for (const piece of question
    .replaceAll(/\s/g, ' ')
    .split(gap)
    .map((text) => text.replace(/^[ .]+$|[ :=]+$/g, ''))) {
    const at = answer.indexOf(piece, from);
    // « J'(écouter) …… un conte. » and « J'écoute un conte. »
    if (at < 0) return bracketed.test(question) ? missingIn(question.replace(bracketed, ''), right) : [plain(answer)];
    if (piece || from > 0) missing.push(answer.slice(from, at));
    from = at + piece.length;
  }
  return [...missing, answer.slice(from)].map(plain).filter(Boolean);
}
const bracketed = / ?\([^)]*\)/;
/** Without what the teacher is told besides. */
const plain = (answer: string): string => answer.replace(/(?:\. .*| \(.*\))$/, '').replace(/^[ :=]+|[ .]+$/g, '');

/** In dots, which are as wide as two printed letters: what a pupil writes takes more room than print. */
function gapFor(answers: readonly string[]): string {
  const signs = answers.map((answer) => answer.length + (/\p{L}{2}/u.test(answer) ? 4 : 2));
  return '…'.repeat(Math.min(42, Math.max(3, ...signs)));
}

const marks = /^(Entoure|Barre|Souligne|Coche|Colorie|Noircis|Relie|Trace)\b/;

/** Where the question itself has nothing to write on, and where its answers take more lines than there are questions. */
function linesBelow(paper: Paper): Paper {
  if (marks.test(paper.consigne) || isSpoken(paper)) return paper;
  const answers = answersIn(paper.corrige);
  const [questions, lines] = paper.sujet;
  if (questions && Array.isArray(questions[1]) && lines?.[0] === 'lignes' && questions[1].length === answers.length)
    return { ...paper, sujet: [questions, ['lignes', Math.max(lines[1], linesFor(answers))]] };
  const isAnswered = paper.sujet.some(
    (block) => !['p', 'items', 'questions'].includes(block[0]) || /[…☐]/.test(JSON.stringify(block)),
  );
  return isAnswered ? paper : { ...paper, sujet: [...paper.sujet, ['lignes', Math.max(2, linesFor(answers))]] };
}

/** An answer for each part, where there are some. */
export function answersIn([first]: readonly Block[]): readonly string[] {
  if (first?.[0] === 'items') return first[1];
  return first?.[0] === 'p'
    ? partsOf(first[1])
        .flatMap((part) => part.split(/\s;\s/))
        .map((part) => part.replace(/^[a-h]\) /, ''))
    : [];
}
/** « a) la route ; b) le car », with the words to choose from before or behind. */
const partsOf = (text: string): readonly string[] =>
  /(^|\s)a\) .*\sb\) /.test(text)
    ? text.split(/(?:\s*;)?\s+(?=[a-h]\) )|(?<=\.)\s(?=(?:Synonymes|Contraires|Compléments)\s:)/)
    : [text];
const isNamed = (part: string): boolean => /^[a-h]\) /.test(part);
