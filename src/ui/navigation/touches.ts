/** A finger that is back on its place within this time of leaving it is the same touch, in ms. */
const trembling = 250;
/** Where digits or steps are typed (`quick`) it is back sooner than that. */
const quickTrembling = 70;
/** How far apart two touches on one place are at most, in px: less than from one row of a list to the next. */
const near = 20;
/** The soonest that somebody who knows by heart what a touch brings can touch it. */
const byHeart = 250;
/** How long what nobody expects is looked at before it is touched. */
export const unexpected = 500;

export interface Place {
  readonly x: number;
  readonly y: number;
}
interface Finger extends Place {
  readonly id: number;
  /** What it fell on. */
  readonly target?: Element | undefined;
  readonly down: number;
  /** On digits, or on a step that is taken several times. */
  readonly quick?: boolean;
  /** A mouse or a pen: it sees what lies below it. */
  readonly isExact?: boolean;
}
export interface Touch extends Finger {
  counts: boolean;
  /** Another finger was there meanwhile: a browser then tells of no click. */
  overlaps?: boolean;
  /** Its click is told instead of the browser. */
  isTold?: boolean;
  /** When the finger left. */
  up?: number;
}

/** Which touches of a finger were meant. It is told of all of them, and of what comes up under them. */
export class Touches {
  /** All that are on the glass, in the order in which they came down: beside them the browser tells of no click. */
  readonly #down = new Set<Touch>();
  /**
   * The last one that did something, neither too early, nor the same as the one before, nor a scroll, and those that had just
   * left then: of two thumbs either may be felt again.
   */
  #left: readonly Touch[] = [];
  /** What comes up now is its work. A slow phone answers a touch long after it. */
  #answered: { readonly touch: Touch; readonly at: number } | undefined;
  #came: { readonly at: number; readonly isNew: boolean; readonly by: Touch | undefined } | undefined;
  /** Fell on what had just come up: no trembling, it was meant for what lay there before. */
  #tooEarly: Touch | undefined;

  /**
   * Something else can be touched from now on: a layer that is `isNew`, or what lay below the one that closed. `begun`: when
   * it began to be drawn.
   */
  cameUp(at: number, isNew: boolean, begun = at): void {
    const by = this.#answered && begun - this.#answered.at < byHeart ? this.#answered.touch : undefined;
    this.#came = isNew || by ? { at, isNew, by } : undefined;
    this.#tooEarly = undefined;
  }

  /** Its `counts` says whether it was meant. */
  down(finger: Finger): Touch {
    const touch: Touch = { ...finger, counts: !this.#left.some((other) => isSame(finger, other)) };
    touch.counts &&= !this.#isTooEarly(touch);
    for (const other of this.#down) touch.overlaps = other.overlaps = true;
    this.#down.add(touch);
    return touch;
  }

  /** The screen begins to do what the touch was meant for, unless something has come up under it since. */
  answers(touch: Touch, at: number): boolean {
    const isMeant = !this.#isTooEarly(touch);
    if (isMeant) this.#answered = { touch, at };
    else touch.counts = false;
    return isMeant;
  }

  /** The finger has left. Answers it where the browser does not tell its click. */
  up(touch: Touch, at: number): readonly Touch[] {
    if (!this.#down.delete(touch)) return [];
    touch.up = at;
    const told = touch.overlaps ? tell([touch], at) : [];
    const isHeld = touch.overlaps && !touch.quick && !touch.isTold; // it did nothing
    if (touch.counts && !isHeld) this.#left = [touch, ...this.#left.filter(({ up }) => at - up! < quickTrembling)];
    return told;
  }

  /**
   * The quick ones before a quick one end as it comes down, or a number would have its digits in another order. Any other
   * finger that is still down has touched nothing yet: it may be the thumb that holds the phone.
   */
  before(touch: Touch, at: number): readonly Touch[] {
    return tell(
      [...this.#down].filter((other) => other.quick && other !== touch),
      at,
    );
  }

  /** The finger scrolls or draws, or was taken over by a gesture; others that were there belong to it. */
  cancel(touch: Touch): void {
    if (!this.#down.has(touch) || !touch.counts || touch.isTold) return;
    touch.counts = false;
    for (const other of this.#down) other.counts &&= Boolean(other.quick);
  }

  #isTooEarly(touch: Touch): boolean {
    if (!this.#came || touch.isExact) return false;
    const { at, isNew, by } = this.#came;
    if (by && isNew && isNear(touch, by)) return touch.down - at < unexpected;
    const isEarly = touch.down < (by ? (by.up ?? at) + byHeart : at + unexpected);
    if (!isEarly && !this.#goesOn(touch)) return false;
    if (touch.quick || !this.#tooEarly) this.#tooEarly = touch;
    return true;
  }

  /**
   * Of two ticks or digits of which the first came too early only the end would be left: 4 instead of 14. Digits wait for a
   * pause, ticks go on soon after the first one.
   */
  #goesOn(touch: Touch): boolean {
    const before = this.#tooEarly;
    if (!before || touch.down - (before.up ?? before.down) > unexpected) return false;
    return Boolean(touch.quick) || !isNear(touch, before);
  }
}

const isSame = (finger: Finger, before: Touch): boolean =>
  before.counts &&
  isNear(finger, before) &&
  finger.down - before.up! < (finger.quick && before.quick ? quickTrembling : trembling);

/** Those of them that the browser does not tell: who only holds the phone touches nothing. */
function tell(ended: readonly Touch[], at: number): readonly Touch[] {
  const meant = ended.filter(({ counts, isTold, down }) => counts && !isTold && at - down < unexpected);
  for (const touch of meant) touch.isTold = true;
  return meant;
}
export const isNear = (one: Place, other: Place): boolean => Math.hypot(one.x - other.x, one.y - other.y) <= near;
/** Now, by the clock by which touches are told. */
export const moment = (): number => new Event('').timeStamp;
