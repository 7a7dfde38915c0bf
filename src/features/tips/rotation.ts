import type { Day } from '../../core/clock';
import { readJsonMap, textsIn } from '../../data/json';

/** The order in which tips are proposed, one a day, as it is stored. */
export interface TipRotation {
  readonly ordre: readonly string[];
  /** The place of the day's tip. */
  readonly index: number;
  readonly dateAffichage: Day;
}
/** A whole number from 0 to `count - 1`. */
export type Draw = (count: number) => number;

export const currentTip = ({ ordre, index }: TipRotation): string | undefined => ordre[index];

/**
 * The rotation of `today`: the same tip all day, the next one on another day, a new order once all were proposed.
 * `ids` are the tips that may be proposed now: those gone are passed over, new ones come at a random later place.
 */
export function advanceTipRotation(
  previous: TipRotation | undefined,
  ids: readonly string[],
  today: Day,
  draw: Draw,
): TipRotation {
  if (ids.length === 0) return { ordre: [], index: 0, dateAffichage: today };
  if (!previous?.ordre.length) return { ordre: shuffleAvoiding(ids, undefined, draw), index: 0, dateAffichage: today };

  const left = new Set(ids);
  const take = (id: string) => left.delete(id);
  const place = Math.min(Math.max(previous.index, 0), previous.ordre.length);
  const before = previous.ordre.slice(0, place).filter(take);
  const current = [currentTip(previous) ?? []].flat().filter(take);
  const after = previous.ordre.slice(place + 1).filter(take);
  for (const id of left) after.splice(draw(after.length + 1), 0, id);

  const ordre = [...before, ...current, ...after];
  const index = before.length + (previous.dateAffichage === today ? 0 : current.length);
  return index < ordre.length
    ? { ordre, index, dateAffichage: today }
    : { ordre: shuffleAvoiding(ids, current[0], draw), index: 0, dateAffichage: today };
}

/** A random order that does not begin with `avoid`, unless there is nothing else. */
function shuffleAvoiding(ids: readonly string[], avoid: string | undefined, draw: Draw): string[] {
  const shuffled = [...ids];
  const swap = (one: number, other: number) => {
    [shuffled[one], shuffled[other]] = [shuffled[other]!, shuffled[one]!];
  };
  for (let count = shuffled.length; count >= 2; count--) swap(count - 1, draw(count));
  if (shuffled.length >= 2 && shuffled[0] === avoid) swap(0, draw(shuffled.length - 1) + 1);
  return shuffled;
}

/** Nothing where none is stored, or it can't be read: a new order then begins. */
export function readTipRotation(text: string | undefined): TipRotation | undefined {
  const stored = readJsonMap(text);
  if (!stored) return undefined;
  const { ordre, index, dateAffichage } = stored;
  return {
    ordre: textsIn(ordre),
    index: Number.isInteger(index) ? (index as number) : 0,
    dateAffichage: typeof dateAffichage === 'string' ? dateAffichage : '',
  };
}
