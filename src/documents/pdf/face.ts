import { create, type Font, type GlyphRun } from 'fontkit';

/** A word, or the part of it that one face can draw. */
export interface Shaped {
  face: Face;
  text: string;
  /** At size 1. */
  width: number;
  run: GlyphRun;
}

/** One font file: measures text, word by word, and finds another face for the signs that it lacks. */
export class Face {
  #font: Font | undefined;
  #metrics: { up: number; down: number } | undefined;
  readonly #words = new Map<string, readonly Shaped[]>();

  constructor(
    readonly name: string,
    private readonly bytes: Uint8Array,
    private readonly substitute?: Face,
  ) {}

  /** Parsed when first needed: most documents never look into the substitute. */
  get font(): Font {
    return (this.#font ??= create(this.bytes) as Font);
  }
  /** Above and below the baseline, at size 1. */
  get metrics(): { up: number; down: number } {
    if (!this.#metrics) {
      const { ascent, descent, unitsPerEm } = this.font;
      this.#metrics = { up: ascent / unitsPerEm, down: -descent / unitsPerEm };
    }
    return this.#metrics;
  }

  /** The faces and glyphs of a word, kept for the next time. */
  shape(word: string): readonly Shaped[] {
    let known = this.#words.get(word);
    if (!known) {
      known = this.#canDraw(word) ? [this.#run(word)] : this.#borrow(word);
      if (this.#words.size > 20_000) this.#words.clear(); // a worker lives for days
      this.#words.set(word, known);
    }
    return known;
  }

  /** Width in points. */
  width(text: string, size: number): number {
    let sum = 0;
    for (const word of text.match(/ +|[^ ]+/g) ?? []) for (const { width } of this.shape(word)) sum += width;
    return sum * size;
  }

  #canDraw(text: string): boolean {
    for (const sign of text) if (!this.font.hasGlyphForCodePoint(sign.codePointAt(0)!)) return false;
    return true;
  }

  #run(text: string): Shaped {
    const run = this.font.layout(text);
    return { face: this, text, width: run.advanceWidth / this.font.unitsPerEm, run };
  }

  /** Letters stay with their accents; what no face has becomes its plain letters, or nothing: never an empty box. */
  #borrow(word: string): readonly Shaped[] {
    const parts: { face: Face; text: string }[] = [];
    const add = (face: Face, text: string) => {
      const last = parts.at(-1);
      if (last?.face === face) last.text += text;
      else parts.push({ face, text });
    };
    const faces = [this, ...(this.substitute ? [this.substitute] : [])];
    for (const letter of word.match(/\P{M}\p{M}*|\p{M}+/gu) ?? []) {
      const face = faces.find((one) => one.#canDraw(letter));
      if (face) add(face, letter);
      else
        for (const plain of letter.normalize('NFKD')) {
          const able = faces.find((one) => one.#canDraw(plain));
          if (able) add(able, plain);
        }
    }
    return parts.map(({ face, text }) => face.#run(text));
  }
}
