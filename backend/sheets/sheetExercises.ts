import type { BankExercise, Block } from '../exercises/exercise';

/** An exercise as a cell of a sheet can hold it. */
export interface SheetExercise {
  readonly question: string;
  readonly answer: string;
}

/** Those that are whole without a table, a drawing or a text to read beside them. */
export const sheetExercises = (exercises: readonly BankExercise[]): readonly SheetExercise[] =>
  exercises.flatMap(({ consigne, sujet, corrige, texte, avec_figure }) => {
    const subject = plainText(sujet);
    const answer = plainText(corrige);
    if (texte || avec_figure || subject === undefined || !answer) return [];
    return [{ question: [consigne, subject].filter(Boolean).join('\n'), answer }];
  });

function plainText(blocks: readonly Block[]): string | undefined {
  const texts = blocks.map((block): string | undefined => {
    switch (block[0]) {
      case 'p':
      case 'ligne':
        return block[1];
      case 'cases':
      case 'items':
      case 'questions':
      case 'operations':
        return block[1].join(' ; ').replace(/(?<=[.?!]) ;/g, '');
      case 'appar':
        return [block[1], block[2]].map(listed).join('\n');
      case 'lignes':
        return '';
      default:
        return undefined;
    }
  });
  return texts.includes(undefined) ? undefined : texts.filter(Boolean).join('\n');
}

/** `1. griot ; 2. conte` */
const listed = (items: Readonly<Record<string, string>>): string =>
  Object.entries(items)
    .map(([key, text]) => `${key}. ${text.replace(/\.$/, '')}`)
    .join(' ; ');

/** `1. Pose et effectue ces opérations.`, then the next one. */
export const numbered = (texts: readonly string[]): string =>
  texts.map((text, index) => (texts.length > 1 ? `${index + 1}. ${text}` : text)).join('\n');
