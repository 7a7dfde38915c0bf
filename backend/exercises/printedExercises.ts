import { listOf, operations, toJoin, type PrintedBlock, type PrintedFile } from '../printing/printed';
import { readSquares } from '../../src/core/squares';
import type { BankExercise } from './exercise';
import { onPaper, type PaperBlock } from './onPaper';

/** Exercises for the pupils, and on a page of its own what the teacher corrects with. */
export function printedExercises(subject: string, lesson: string, exercises: readonly BankExercise[]): PrintedFile {
  const papers = exercises.map(onPaper);
  const blocks: readonly PrintedBlock[] = [
    { kind: 'title', text: `Exercices — ${subject}` },
    { kind: 'strong', text: lesson },
    { kind: 'form', text: `Nom et prénoms : ${'…'.repeat(38)}` },
    ...papers.flatMap(({ consigne, sujet }, index): PrintedBlock[] => [
      ...textOf(exercises[index]!, exercises.slice(0, index), lesson),
      { kind: 'strong', text: `${index + 1}. ${consigne}` },
      ...sujet.flatMap(blocksOf),
    ]),
    { kind: 'page' },
    { kind: 'title', text: `Corrigé — ${subject}` },
    ...papers.flatMap(({ consigne, corrige }, index): PrintedBlock[] => [
      { kind: 'strong', text: `${index + 1}. ${consigne}` },
      ...corrige.flatMap(blocksOf),
    ]),
  ];
  return { title: `Exercices ${subject}`, large: / CP[12]$/.test(subject), blocks };
}

/** A text that several exercises are about stands once; its title, too, where the lesson is called after it. */
function textOf({ texte }: BankExercise, before: readonly BankExercise[], lesson: string): readonly PrintedBlock[] {
  if (!texte || before.some((other) => other.texte?.id === texte.id)) return [];
  return [
    ...(texte.titre === lesson ? [] : [{ kind: 'heading', text: texte.titre } as const]),
    ...texte.texte.split('\n').map((text) => ({ kind: 'plain', text }) as const),
  ];
}

function blocksOf(block: PaperBlock): readonly PrintedBlock[] {
  switch (block[0]) {
    case 'p':
      return block[1].split('\n').map((text) => ({ kind: 'plain', text }));
    case 'ligne':
      return [{ kind: 'plain', text: `${block[1]} ……………………` }];
    case 'items':
      return listOf(block[1]);
    case 'questions':
      return block[1].map((text, index) => ({
        kind: 'plain',
        text: block[1].length > 1 ? `${String.fromCharCode(97 + index)}) ${text}` : text,
        indented: true,
      }));
    case 'cases':
      return [{ kind: 'plain', text: block[1].map((text) => `☐\u00A0${text}`).join('     '), indented: true }];
    case 'operations':
      return operations(block[1]);
    case 'table':
      return [{ kind: 'table', rows: block[1] }];
    case 'appar': {
      const column = (side: Readonly<Record<string, string>>) =>
        Object.entries(side).map(([key, text]) => `${key}. ${text}`);
      return [toJoin(column(block[1]), column(block[2]))];
    }
    case 'lignes':
      return [{ kind: 'lines', count: block[1] }];
    case 'cadre':
      return [{ kind: 'frame', rows: block[1] }];
    case 'figure':
      return [{ kind: 'squares', rows: readSquares(block[1]) }];
  }
}
