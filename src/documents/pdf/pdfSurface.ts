/*
 * Turns the calls of a finished layout into PDF operators, gathered in one buffer that `endPage`
 * writes to the current page. What PDFKit draws itself goes into the same buffer, so the painting
 * order holds. Fonts, encoded words, pictures, outlines and repeated blocks are remembered for the
 * life of the surface, most of them by object identity, so an equal copy counts as new. Each page
 * needs `beginPage`, its drawing, then `endPage`, before the next one begins.
 */
import type { EmbeddedFont, EmbeddedImage, PDFDocument } from 'pdfkit';
import type { Face, Shaped } from './face';
import type { Colour, Ink, Path, Picture, Stroke, Surface } from './surface';

/** Paints on the pages of a PDF. PDFKit keeps the file; nearly all drawing is written as PDF operators right here. */
export class PdfSurface implements Surface {
  #operators: string[] = [];
  readonly #fonts = new Map<Face, { font: EmbeddedFont; words: Map<Shaped, Word> }>();
  readonly #images = new Map<Picture, EmbeddedImage>();
  readonly #outlines = new Map<string, string>();
  readonly #repeated = new Map<object, { name: string; ref: unknown }>();
  /** The fonts of the repeated block that is being painted for the first time. */
  #fontsOfBlock: Record<string, unknown> | undefined;

  constructor(private readonly doc: PDFDocument) {
    // One write per page instead of one per operator: about a third faster.
    doc.addContent = (operators) => {
      this.#operators.push(operators);
      return doc;
    };
  }

  beginPage(w: number, h: number): void {
    this.doc.addPage({ size: [w, h], margin: 0 });
  }
  endPage(): void {
    this.doc.page.write(this.#operators.join('\n'));
    this.#operators = [];
  }

  save(): void {
    this.#operators.push('q');
  }
  restore(): void {
    this.#operators.push('Q');
  }
  /**
   * Six decimals, where lengths get three: a scale that is off by 0.0005 would shift the foot of a
   * page 842 points high by 0.4.
   */
  transform(...by: readonly number[]): void {
    this.#operators.push(`${by.map((value) => String(Math.round(value * 1e6) / 1e6)).join(' ')} cm`);
  }

  rect(x: number, y: number, w: number, h: number, fill: Colour): void {
    this.#operators.push(`${rgb(fill)} rg ${short(x)} ${short(y)} ${short(w)} ${short(h)} re f`);
  }
  line(x1: number, y1: number, x2: number, y2: number, stroke: Stroke): void {
    this.#operators.push(`${pen(stroke)} ${short(x1)} ${short(y1)} m ${short(x2)} ${short(y2)} l S`);
  }
  path(path: Path, fill?: Colour, stroke?: Stroke): void {
    const colours = [...(fill ? [`${rgb(fill)} rg`] : []), ...(stroke ? [pen(stroke)] : [])];
    this.#operators.push(...colours, trace(path), fill ? (stroke ? 'B' : 'f') : 'S');
  }
  /**
   * The clip holds until the graphics state is restored, so a caller saves before it.
   */
  clip(path: Path): void {
    this.#operators.push(trace(path), 'W n');
  }
  svg(path: string, fill: Colour): void {
    let outline = this.#outlines.get(path);
    if (outline === undefined) {
      // PDFKit parses the path into an empty buffer, and the operators are kept without a colour.
      // One outline thus serves for any fill, which is written in front of it.
      const before = this.#operators;
      this.#operators = [];
      this.doc.path(path).fill();
      this.#outlines.set(path, (outline = this.#operators.join('\n')));
      this.#operators = before;
    }
    this.#operators.push(`${rgb(fill)} rg`, outline);
  }

  /**
   * Needs at least one word; the face of the first is used for the whole call.
   */
  text(words: readonly Shaped[], { size, colour, spacing }: Ink, x: number, baseline: number): void {
    const { face } = words[0]!;
    const known = this.#fonts.get(face) ?? this.#embed(face);
    const { font } = known;
    // A font must be listed in the resources of the stream that uses it: those of the repeated
    // block while one is painted, otherwise those of the page.
    const page = this.#fontsOfBlock ?? this.doc.page.fonts;
    page[font.id] ??= font.ref();
    const written = words.map((word) => {
      let letters = known.words.get(word);
      if (!letters) known.words.set(word, (letters = encode(word, font)));
      return letters;
    });
    // Without raised parts each word has a single one, and the words share one array. Otherwise
    // each part sets its own rise, and `0 Ts` takes it back, since text state outlasts `ET`. The
    // same holds for `Tc` below.
    const letters = written.some(({ raised }) => raised)
      ? written
          .flatMap(({ parts }) => parts.map(([rise, shown]) => `${short(rise * size)} Ts [${shown}] TJ`))
          .join(' ') + ' 0 Ts'
      : `[${written.map(({ parts }) => parts[0]![1]).join('')}] TJ`;
    const spaced = spacing ? `${short(spacing)} Tc ` : '';
    // The page has its y axis turned downwards, so the -1 in the text matrix turns the letters
    // upright again.
    this.#operators.push(
      `BT ${rgb(colour)} rg /${font.id} ${short(size)} Tf ${spaced}1 0 0 -1 ${short(x)} ${short(baseline)} Tm ${letters}` +
        `${spacing ? ' 0 Tc' : ''} ET`,
    );
  }
  /**
   * `_font` is the font that PDFKit selected last, so it is read directly after `font`.
   */
  #embed(face: Face) {
    this.doc.font(face.font);
    const known = { font: this.doc._font, words: new Map<Shaped, Word>() };
    this.#fonts.set(face, known);
    return known;
  }

  /** The file holds the block once: a class's report cards are half as large, and sooner written. */
  repeat(block: object, w: number, h: number, paint: () => void): void {
    // `paint` runs the first time only. Later calls just name the stored block, which still has to
    // be listed on each page that shows it.
    const known = this.#repeated.get(block) ?? this.#takeIn(block, w, h, paint);
    this.doc.page.xobjects[known.name] = known.ref;
    this.#operators.push(`/${known.name} Do`);
  }
  #takeIn(block: object, w: number, h: number, paint: () => void) {
    const around = this.#operators;
    const fonts = (this.#fontsOfBlock = {});
    this.#operators = [];
    // Painting fills both the new buffer and `fonts`, so it comes before the resources are written
    // with `ref.end`.
    paint();
    const content = this.#operators.join('\n');
    this.#operators = around;
    this.#fontsOfBlock = undefined;
    const edge = 10; // lines are drawn half outside of their block
    const ref = this.doc.ref({
      Type: 'XObject',
      Subtype: 'Form',
      BBox: [-edge, -edge, w + edge, h + edge],
      Resources: { Font: fonts },
    });
    ref.end(content);
    const taken = { name: `B${this.#repeated.size + 1}`, ref };
    this.#repeated.set(block, taken);
    return taken;
  }
  image(picture: Picture, x: number, y: number, w: number, h: number): void {
    if (this.#fontsOfBlock) throw new Error('a repeated block holds no pictures'); // they belong to one page
    let image = this.#images.get(picture);
    if (!image) this.#images.set(picture, (image = this.doc.openImage(picture.bytes)));
    this.doc.image(image, x, y, { width: w, height: h });
  }
}

/** Letters as a PDF shows them: their numbers in the embedded font, and how much closer than usual they stand. */
interface Word {
  /** Each with its height above the baseline, at size 1; more than one where an accent is placed on its letter. */
  parts: [rise: number, shown: string][];
  raised: boolean;
}
/**
 * Numbers between the strings are thousandths of the text size, and a positive one moves the next
 * letter closer. With a scale of 1, a width of 600, an advance of 550 and an offset of 20, -20 is
 * written before the glyph and 600 - 550 + 20 = 70 after it: 50 closer in sum, half a point at
 * size 10.
 */
function encode({ run }: Shaped, font: EmbeddedFont): Word {
  const parts: Word['parts'] = [];
  let hex = '';
  let shown = '';
  const closer = (by: number) => {
    // Less than half a thousandth cannot be seen, and leaving it out keeps the letters in one
    // string.
    if (Math.abs(by) < 0.5) return;
    shown += `${hex && `<${hex}>`}${short(by)} `;
    hex = '';
  };
  run.glyphs.forEach((glyph, index) => {
    // PDFKit's own text methods are passed by, so the subset, the widths and the characters for
    // copying and searching are filled in here.
    const number = font.subset.includeGlyph(glyph.id);
    font.widths[number] ??= glyph.advanceWidth * font.scale;
    font.unicode[number] ??= glyph.codePoints;
    const { xAdvance, xOffset, yOffset } = run.positions[index]!;
    const rise = (yOffset * font.scale) / 1000;
    const last = parts.at(-1);
    // A change of height ends the part, with the letters still pending, and starts a new one.
    if (!last || last[0] !== rise) {
      if (last) last[1] = shown + (hex && `<${hex}>`);
      parts.push([rise, '']);
      hex = shown = '';
    }
    closer(-xOffset * font.scale);
    // Four hex digits for each glyph: number 10 becomes `000a`.
    hex += number.toString(16).padStart(4, '0');
    closer((glyph.advanceWidth - xAdvance + xOffset) * font.scale);
  });
  if (parts.length > 0) parts.at(-1)![1] = shown + (hex && `<${hex}>`);
  return { parts, raised: parts.some(([rise]) => rise !== 0) };
}

/**
 * Rounding also keeps tiny values from being written like `1e-7`, which PDF does not know.
 */
const short = (value: number) => String(Math.round(value * 1000) / 1000);
const colours = new Map<Colour, string>();
function rgb(colour: Colour): string {
  let known = colours.get(colour);
  if (!known) {
    if (!/^#[\da-f]{6}$/i.test(colour)) throw new Error(`not a colour: ${colour}`); // a reader would refuse the file
    // `#ff8000` becomes `1 0.502 0`.
    known = [1, 3, 5].map((start) => short(parseInt(colour.slice(start, start + 2), 16) / 255)).join(' ');
    colours.set(colour, known);
  }
  return known;
}
/**
 * The dash is written even when empty, so that a solid line does not inherit the one before.
 */
const pen = ({ width, colour, dash }: Stroke) =>
  `${short(width)} w ${rgb(colour)} RG [${dash?.map(short).join(' ') ?? ''}] 0 d`;

/**
 * A path names its command before the numbers, PDF after them, so each letter waits until the next
 * one comes. 'M',0,0,'L',10,0,'Z' becomes `0 0 m 10 0 l h`; the first letter finds none waiting,
 * which leaves the blank trimmed at the end.
 */
function trace(path: Path): string {
  const parts: (string | number)[] = [];
  let operator = '';
  for (const part of path) {
    if (typeof part === 'number') parts.push(short(part));
    else {
      parts.push(operator);
      operator = part === 'Z' ? 'h' : part.toLowerCase();
    }
  }
  return [...parts, operator].join(' ').trimStart();
}
