import type { BankExercise, Block } from '../exercises/exercise';
import { onPaper, type PaperBlock } from '../exercises/onPaper';
import { joined } from '../sheets/sheetExercises';
import type { SectionLesson } from './sections';

/** One question of a test, as the application changes it. */
export interface Question {
  readonly consigne: string;
  readonly points: number;
  readonly elements: readonly object[];
  readonly sous_questions: readonly object[];
  readonly corrige: string;
  readonly origine: string | null;
  readonly a_completer: boolean;
  readonly aide?: string;
}

export function questionOf(exercise: BankExercise): Question {
  const { consigne, sujet, corrige } = onPaper(exercise);
  return {
    // exercise books stay closed
    consigne: consigne.replace('sur ton cahier', 'au dos de ta feuille'),
    points: 0,
    elements: sujet.map(elementOf),
    sous_questions: [],
    corrige: answerOf(corrige),
    origine: exercise.id,
    a_completer: false,
  };
}

/** The bank has nothing for the lesson: the teacher is asked for it. */
export const questionToWrite = ({ lesson, discipline }: SectionLesson): Question => ({
  consigne: '',
  points: 0,
  elements: [],
  sous_questions: [],
  corrige: '',
  origine: null,
  a_completer: true,
  aide: `${discipline}, semaine ${lesson.week} : « ${lesson.title} ». Écrivez une question sur cette leçon.`,
});

function elementOf(block: PaperBlock): object {
  switch (block[0]) {
    case 'p':
    case 'ligne':
      return { t: 'texte', v: block[1] };
    case 'items':
    case 'questions':
      return { t: 'liste', v: block[1] };
    case 'cases':
      return { t: 'cases', v: block[1] };
    case 'operations':
      return { t: 'operations', v: block[1].map((line) => line.replace(/ =$/, '')) };
    case 'table':
      return { t: 'tableau', v: block[1] };
    case 'appar':
      return { t: 'relier', a: named(block[1]), b: named(block[2]) };
    case 'lignes':
    case 'cadre':
      return { t: block[0], n: block[1] };
    case 'figure':
      return { t: 'figure', f: block[1] };
  }
}

/** `1. cratère`: answers name them so. */
const named = (items: Readonly<Record<string, string>>) =>
  Object.entries(items).map(([key, text]) => `${key}. ${text}`);

/** Short answers stand in one line: the teacher corrects with fewer pages. A table keeps its rows, what is read aloud its lines. */
function answerOf(blocks: readonly Block[]): string {
  const [rows, others] = [true, false].map((isTable) =>
    blocks.filter(([kind]) => (kind === 'table') === isTable).flatMap(linesOf),
  );
  return [
    ...rows!,
    ...(others!.length > 0
      ? [others!.some((text) => text.includes(' → ')) ? others!.join('\n') : joined(others!)]
      : []),
  ].join('\n');
}

function linesOf(block: Block): readonly string[] {
  switch (block[0]) {
    case 'p':
    case 'ligne':
      return [block[1]];
    case 'table':
      return block[1].map((row) => row.join(' | '));
    case 'appar':
      return Object.values(block[1]);
    case 'lignes':
    case 'figure':
      return [];
    default:
      return block[1];
  }
}
