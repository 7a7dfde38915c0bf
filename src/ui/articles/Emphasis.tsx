/*
 * Splits a text at its `**` marks, so that the pieces at odd places are those between two marks.
 */
import css from './Emphasis.module.css';

/** What stands between two `**` is bold, and coloured unless `plain`. */
export function Emphasis({ children, plain }: { children: string; plain?: boolean }) {
  const pieces = children.split('**');
  // An even count means that the last mark has no partner: 'a **b' gives 2 pieces, and piece 1
  // gets its `**` back as plain text.
  const unclosed = pieces.length % 2 === 0 ? pieces.length - 1 : undefined;
  return pieces.map((piece, at) => {
    if (at === unclosed) return `**${piece}`;
    if (at % 2 === 0 || !piece) return piece;
    return (
      <strong key={at} className={plain ? css.bold : css.coloured}>
        {piece}
      </strong>
    );
  });
}
