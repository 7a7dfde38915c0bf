/*
 * Draws a figure as SVG: its text is read into rows of squares, which become one flat list with a
 * position for each. Three passes over that list draw the squares, then the texts, then the axes,
 * since SVG paints later elements over earlier ones.
 */
import { readSquares } from '../core/squares';
import css from './SquaredPaper.module.css';

const size = 16;
const margin = 5;

/** The figure of an exercise, as documents print it; nothing where it is another one than `squares` writes. */
export function SquaredPaper({ figure }: { figure: string }) {
  const rows = readSquares(figure);
  // Has to come before the widths: `Math.max` of no rows would be -Infinity.
  if (rows.length === 0) return null;
  // The longest row sets the width: rows of 3 and 5 squares give 80 by 32, and 90 by 42 once the
  // margin is added on each side.
  const [width, height] = [Math.max(...rows.map(({ length }) => length)) * size, rows.length * size];
  const all = rows.flatMap((squares, row) =>
    squares.map((square, column) => ({ ...square, x: column * size, y: row * size })),
  );
  return (
    <svg
      className={css.paper}
      role="img"
      aria-label={figure.slice(figure.lastIndexOf('/') + 1)}
      width={width + 2 * margin}
      height={height + 2 * margin}
      viewBox={`${-margin} ${-margin} ${width + 2 * margin} ${height + 2 * margin}`}
    >
      {all.map(
        ({ kind, x, y }) =>
          kind !== 'none' && (
            <rect key={`${x} ${y}`} x={x} y={y} width={size} height={size} data-black={kind === 'black'} />
          ),
      )}
      {all.map(
        ({ text, x, y }) =>
          text && (
            <text key={`${x} ${y}`} x={x + size / 2} y={y + size / 2}>
              {text}
            </text>
          ),
      )}
      {all.map(({ axis, x, y }) => axis && <path key={`${x} ${y}`} d={`M${x + size} ${y}v${size}`} />)}
    </svg>
  );
}
