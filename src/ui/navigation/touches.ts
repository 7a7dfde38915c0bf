/** A finger that is back on its place within this time of leaving it is the same touch, in ms. */
const trembling = 250;
/** Where digits or steps are typed (`quick`) it is back sooner than that. */
const quickTrembling = 50;
/** How far apart two touches on one place are at most, in px: less than from one row of a list to the next. */
const near = 20;
/** The soonest that somebody who knows by heart what a touch brings can touch it. */
const byHeart = 250;
/** How long what nobody expects is looked at before it is touched. */
const unexpected = 500;

export interface Place {
  readonly x: number;
  readonly y: number;
}
export interface Finger extends Place {
  readonly id: number;
  readonly down: number;
  /** On digits, or on a step that is taken several times. */
  readonly quick?: boolean | undefined;
  /** A mouse or a pen: it sees what lies below it. */
  readonly isExact?: boolean | undefined;
}
interface Touch extends Finger {
  readonly counts: boolean;
  /** Another finger was there meanwhile: a browser then tells of no click. */
  overlaps?: boolean;
  /** When the finger left. */
  up?: number;
}

/** Which touches of a finger were meant. It is told of all of them, and of what comes up under them. */
export class Touches {
  /** In the order in which they came down. */
  readonly #down = new Map<number, Touch>();
  /** The last one that did something: neither too early, nor the same as the one before, nor a scroll. */
  #last: Touch | undefined;
  #came: { readonly at: number; readonly isNew: boolean; readonly by: Touch | undefined } | undefined;
  /** Fell on what had just come up: no trembling, it was meant for what lay there before. */
  #tooEarly: Finger | undefined;

  /** Something else can be touched from now on: a layer that is `isNew`, or what lay below the one that closed. */
  cameUp(at: number, isNew: boolean): void {
    const last = [...this.#down.values()].findLast(({ counts }) => counts) ?? this.#last;
    const by = last && at - (last.up ?? at) < byHeart ? last : undefined;
    this.#came = isNew || by ? { at, isNew, by } : undefined;
    this.#tooEarly = undefined;
  }

  /** Answers whether the touch counts. */
  down(finger: Finger): boolean {
    const touch: Touch = { ...finger, counts: !this.#isLast(finger) && !this.#isTooEarly(finger) };
    for (const other of this.#down.values()) touch.overlaps = other.overlaps = true;
    this.#down.set(touch.id, touch);
    return touch.counts;
  }

  /** The finger has left where it came down. Answers those whose click the browser does not tell, in their order. */
  up(id: number, at: number): readonly number[] {
    const touch = this.#down.get(id);
    if (!touch) return [];
    const earlier = this.before(id, at);
    this.#end(touch, at);
    if (!touch.overlaps) return [];
    return [...earlier, ...(touch.counts && isShort(touch, at) ? [id] : [])];
  }

  /** The touches before this one end as it comes or goes, or a number would have its digits in another order. */
  before(id: number, at: number): readonly number[] {
    const others = [...this.#down.values()];
    const earlier = others.slice(
      0,
      others.findIndex((other) => other.id === id),
    );
    const ended = earlier.filter((touch) => isShort(touch, at));
    for (const touch of ended) this.#end(touch, at);
    return ended.filter(({ counts }) => counts).map((touch) => touch.id);
  }

  /** The finger scrolls, or was taken over by a gesture. */
  cancel(id: number): void {
    this.#down.delete(id);
  }

  #end(touch: Touch, at: number): void {
    this.#down.delete(touch.id);
    touch.up = at;
    if (touch.counts) this.#last = touch;
  }

  #isLast(finger: Finger): boolean {
    if (!this.#last || !isNear(finger, this.#last)) return false;
    return finger.down - this.#last.up! < (finger.quick && this.#last.quick ? quickTrembling : trembling);
  }

  #isTooEarly(finger: Finger): boolean {
    if (!this.#came) return false;
    const { at, isNew, by } = this.#came;
    if (by && isNew && isNear(finger, by)) return finger.down - at < unexpected;
    if (finger.isExact) return false;
    const isEarly = finger.down < (by ? (by.up ?? finger.down) + byHeart : at + unexpected);
    if (!isEarly && !this.#goesOn(finger, at)) return false;
    this.#tooEarly = finger;
    return true;
  }

  /** Of two ticks or digits of which the first came too early only the end would be left: 4 instead of 14. */
  #goesOn(finger: Finger, cameAt: number): boolean {
    const before = this.#tooEarly;
    if (!before || finger.down - cameAt > 2 * unexpected || finger.down - before.down > unexpected) return false;
    return Boolean(finger.quick) || !isNear(finger, before);
  }
}

/** Who only holds the phone touches nothing. */
const isShort = ({ down }: Finger, now: number): boolean => now - down < unexpected;
export const isNear = (one: Place, other: Place): boolean => Math.hypot(one.x - other.x, one.y - other.y) <= near;
