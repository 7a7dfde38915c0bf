/*
 * Draws the content of an exercise or answer from loosely typed data. Each block is a list with
 * its kind first and one or two values after it; `Block` picks the markup by kind, and the helpers
 * at the end turn unknown values into text. `isDrawn` reads the same blocks to tell whether a
 * figure can be shown.
 */
import type { ReactNode } from 'react';
import { readSquares } from '../../../core/squares';
import { listIn, mapIn } from '../../../data/json';
import { SquaredPaper } from '../../../ui/SquaredPaper';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './ExerciseResults.module.css';

/** What an exercise or its answer is made of. Kinds that only documents can draw show nothing. */
export const Blocks = ({ blocks }: { blocks: readonly unknown[] }) => (
  <div className={css.blocks}>
    {blocks.map((block, index) => (
      <Block key={index} block={listIn(block)} />
    ))}
  </div>
);

/**
 * The meaning of `first` depends on the kind: a text, a list of texts, a list of rows or a map.
 * `second` is used by `appar` alone.
 */
function Block({ block: [kind, first, second] }: { block: readonly unknown[] }): ReactNode {
  const items = textsOf(first);
  switch (kind) {
    case 'p':
      // A blank text gives an empty string, which React renders as nothing, so no empty paragraph
      // takes up room.
      return textOf(first).trim() && <p>{frenchSpaces(textOf(first))}</p>;
    case 'items':
      return lines(items.map((item) => `• ${item}`));
    case 'operations':
      return lines(items.map((item) => `${item} ……`));
    case 'questions':
      // A single question needs no letter. Several are lettered from character code 97: index 0
      // gives a), index 2 gives c).
      return items.length === 1 ? (
        <p>{frenchSpaces(items[0]!)}</p>
      ) : (
        lines(items.map((item, index) => `${String.fromCharCode(97 + index)}) ${item}`))
      );
    case 'cases':
      return (
        <p className={css.boxes}>
          {items.map((item, index) => (
            <span key={index}>☐ {item}</span>
          ))}
        </p>
      );
    case 'ligne':
      return <p>{frenchSpaces(textOf(first))} ……………………</p>;
    case 'table':
      return <Table rows={listIn(first).map(textsOf)} />;
    case 'appar':
      // Two lists side by side, to be matched. The keys of each map are the labels shown before
      // the texts.
      return (
        <div className={css.matched}>
          {[first, second].map((side, index) => (
            <ul key={index}>
              {Object.entries(mapIn(side)).map(([key, text]) => (
                <li key={key}>
                  {key}. {frenchSpaces(textOf(text))}
                </li>
              ))}
            </ul>
          ))}
        </div>
      );
    case 'figure':
      return <SquaredPaper figure={textOf(first)} />;
    // An unknown kind is left out, and the blocks around it still show.
    default:
      return null;
  }
}

/** Whether the phone can draw the figure of an exercise. */
export const isDrawn = (blocks: readonly unknown[]): boolean =>
  blocks.map(listIn).some(([kind, figure]) => kind === 'figure' && readSquares(textOf(figure)).length > 0);

/**
 * A missing value becomes an empty text instead of the word undefined or null; a number such as 0
 * stays visible as 0.
 */
const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value as string));
const textsOf = (value: unknown): string[] => listIn(value).map(textOf);

const lines = (texts: readonly string[]) => (
  <ul className={css.lines}>
    {texts.map((text, index) => (
      <li key={index}>{frenchSpaces(text)}</li>
    ))}
  </ul>
);

function Table({ rows }: { rows: readonly (readonly string[])[] }) {
  // As many columns as the longest row has: rows of 2 and 3 cells give 3, and the short row ends
  // in an empty cell. The 0 keeps the length valid when there are no rows, as Math.max of nothing
  // is -Infinity.
  const columns = Array.from({ length: Math.max(0, ...rows.map((cells) => cells.length)) });
  return (
    <div className={css.scroller}>
      <table className={css.table}>
        <tbody>
          {rows.map((cells, row) => (
            <tr key={row}>
              {columns.map((_, index) => (
                <td key={index}>{cells[index] ?? ''}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
