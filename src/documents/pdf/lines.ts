import type { Face, Shaped } from './face';
import { tolerance } from './node';
import type { Colour } from './surface';

export interface TextStyle {
  face: Face;
  size: number;
  colour?: Colour;
  /** Added between letters, in points; may be negative. */
  spacing?: number;
  underline?: boolean;
}
export interface Span extends Partial<TextStyle> {
  text: string;
}
type Style = Required<TextStyle>;

/** Shaped letters of one style; the width is in points and counts the spacing after the last letter too. */
export interface Piece {
  shaped: Shaped;
  style: Style;
  w: number;
}
/** What no line may divide: a word, over several spans where no blank stands between them; or a run of blanks. */
interface Atom {
  pieces: Piece[];
  w: number;
  blank: boolean;
}
export interface Line {
  pieces: readonly Piece[];
  w: number;
  up: number;
  down: number;
}

/** Paragraphs of words, independent of the room that they will get. */
export function paragraphsOf(spans: readonly Span[], base: TextStyle): Atom[][] {
  const paragraphs: Atom[][] = [[]];
  let open: Atom | undefined; // the word that the next letters belong to
  for (const span of spans) {
    const style = styleOf(span, base);
    for (const token of printable(span.text).match(/\n|\u200B| +|[^\n\u200B ]+/g) ?? []) {
      const blank = token[0] === ' ';
      if (token === '\n') paragraphs.push([]);
      if (token === '\n' || token === '\u200B') open = undefined;
      else {
        if (!open || blank) paragraphs.at(-1)!.push((open = { pieces: [], w: 0, blank }));
        add(open, token, style);
        if (blank) open = undefined;
      }
    }
  }
  return paragraphs;
}

const styleOf = (span: Partial<TextStyle>, base: TextStyle): Style => ({
  face: span.face ?? base.face,
  size: span.size ?? base.size,
  colour: span.colour ?? base.colour ?? '#000000',
  spacing: span.spacing ?? base.spacing ?? 0,
  underline: span.underline ?? base.underline ?? false,
});

/** The same letter in one sign, whatever the keyboard; without what has no shape. */
function printable(text: string): string {
  if (/^[\n\x20-\x7E\u00A0-\u00AC\u00AE-\u017F\u2010-\u2026]*$/.test(text)) return text;
  return text
    .normalize('NFC')
    .replace(/\r\n?|[\u2028\u2029]/g, '\n')
    .replace(/\t/g, ' ')
    .replace(/(?![\n\u200B])[\p{Cc}\p{Cf}]|\p{Variation_Selector}/gu, '');
}

function add(atom: Atom, text: string, style: Style): void {
  for (const shaped of style.face.shape(text)) {
    const w = shaped.width * style.size + style.spacing * shaped.run.glyphs.length;
    atom.pieces.push({ shaped, style, w });
    atom.w += w;
  }
}

/** One line for each paragraph, however long. */
export const unbroken = (paragraphs: readonly Atom[][], base: TextStyle): Line[] =>
  paragraphs.map((atoms) => lineOf(atoms, base));

/** Lines of at most this width. `split` tells that a word was wider and had to be divided. */
export function broken(
  paragraphs: readonly Atom[][],
  maxW: number,
  base: TextStyle,
): { lines: Line[]; split: boolean } {
  const lines: Line[] = [];
  let split = false;
  for (const paragraph of paragraphs) {
    let line: Atom[] = [];
    let w = 0;
    let continued = false;
    const end = () => {
      while (line.at(-1)?.blank) line.pop();
      lines.push(lineOf(line, base));
      line = [];
      w = 0;
      continued = true;
    };
    for (const atom of paragraph) {
      if (!atom.blank && w + atom.w > maxW + tolerance && line.some((before) => !before.blank)) end();
      if (atom.blank && line.length === 0 && continued) continue;
      const parts = atom.blank || atom.w <= maxW + tolerance ? [atom] : divide(atom, maxW);
      split ||= parts.length > 1;
      parts.forEach((part, index) => {
        if (index > 0) end();
        line.push(part);
        w += part.w;
      });
    }
    end();
  }
  return { lines, split };
}

/** The last line ends in dots that tell of what is left out. */
export function shortened(lines: readonly Line[], count: number, maxW: number, base: TextStyle): readonly Line[] {
  if (lines.length <= count) return lines;
  const kept = lines.slice(0, count);
  const letters = kept.at(-1)!.pieces.flatMap(lettersOf);
  const style = letters.at(-1)?.style ?? styleOf({}, base);
  const dots = style.face.width('…', style.size);
  let w = letters.reduce((sum, letter) => sum + letter.w, dots);
  while (letters.length > 0 && (w > maxW || letters.at(-1)!.text === ' ')) w -= letters.pop()!.w;
  return [...kept.slice(0, -1), lineOf([joined([...letters, { text: '…', style, w: dots }])], base)];
}

function lineOf(atoms: readonly Atom[], base: TextStyle): Line {
  const pieces = atoms.length === 1 ? atoms[0]!.pieces : atoms.flatMap((atom) => atom.pieces);
  const last = pieces.at(-1);
  const line = { pieces, w: last ? -last.style.spacing : 0, up: 0, down: 0 };
  const stand = ({ metrics }: Face, size: number) => {
    line.up = Math.max(line.up, metrics.up * size);
    line.down = Math.max(line.down, metrics.down * size);
  };
  for (const { w, style, shaped } of pieces) {
    line.w += w;
    stand(shaped.face, style.size);
  }
  if (!last) stand(base.face, base.size);
  return line;
}

interface Letter {
  text: string;
  style: Style;
  w: number;
}
const lettersOf = ({ shaped, style }: Piece): Letter[] =>
  (shaped.text.match(/\P{M}\p{M}*/gu) ?? []).map((text) => ({
    text,
    style,
    w: style.face.width(text, style.size) + style.spacing,
  }));

/** A word wider than its box: after a hyphen or a slash where one is near, else between two letters. */
function divide(atom: Atom, maxW: number): Atom[] {
  const letters = atom.pieces.flatMap(lettersOf);
  const parts: Atom[] = [];
  for (let start = 0; start < letters.length;) {
    let end = start;
    for (let w = 0; end < letters.length && (end === start || w + letters[end]!.w <= maxW); end++) w += letters[end]!.w;
    if (end < letters.length)
      for (let near = end; near > (start + end) / 2; near--)
        if (/[-/–_.,;:]/.test(letters[near - 1]!.text)) {
          end = near;
          break;
        }
    parts.push(joined(letters.slice(start, end)));
    start = end;
  }
  return parts;
}

function joined(letters: readonly Letter[]): Atom {
  const atom: Atom = { pieces: [], w: 0, blank: false };
  for (let start = 0, end = 1; start < letters.length; end++) {
    const { style } = letters[start]!;
    if (letters[end]?.style === style) continue;
    add(atom, letters.slice(start, end).map(({ text }) => text).join(''), style); // prettier-ignore
    start = end;
  }
  return atom;
}
