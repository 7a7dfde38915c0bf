import type { Draft } from './exercise';

/** What a pupil works on: each question, word or number; « 3 ou 4 » is « 4 ou 3 ». */
const partsOf = ({ consigne, sujet }: Draft): readonly string[] =>
  sujet
    .flatMap((block): readonly string[] => {
      switch (block[0]) {
        case 'p':
        case 'ligne':
          return block[1].split(' ; ');
        case 'table':
          return block[1].slice(1).flat();
        case 'appar':
          return [...Object.values(block[1]), ...Object.values(block[2])];
        case 'lignes':
          return [];
        case 'figure':
          return [`${consigne} ${block[1]}`];
        default:
          return block[1];
      }
    })
    .filter((part) => /[\p{L}\d□○■●▲▬]/u.test(part))
    .map((part) => (isStory.test(part) ? part.replaceAll(/\d[\d\s,]*/g, '0 ') : part))
    .map((part) => part.split(/\s+/).toSorted().join(' '));
/** With other numbers it is the same. */
const isStory = /^.{40,}[.?!]$/su;

/** Takes exercises as long as they bring something new: the same words in another order, or the same numbers, do not. */
export class NewExercises {
  readonly #taken: { readonly consigne: string; readonly parts: ReadonlySet<string> }[] = [];

  take(draft: Draft): boolean {
    const { consigne } = draft;
    const parts = partsOf(draft);
    const isRepeated = this.#taken.some((other) =>
      parts.length === 0 || other.parts.size === 0
        ? consigne === other.consigne
        : 2 * parts.filter((part) => other.parts.has(part)).length >= parts.length,
    );
    if (!isRepeated) this.#taken.push({ consigne, parts: new Set(parts) });
    return !isRepeated;
  }
}

/** The first of each list, then the second ones. */
export function inTurn<Item>(lists: readonly (readonly Item[])[]): readonly Item[] {
  const most = Math.max(0, ...lists.map(({ length }) => length));
  return Array.from({ length: most }, (_, place) => lists.flatMap((items) => items[place] ?? [])).flat();
}

/** The same, but each list goes on to the next one that brings something new. */
export function newInTurn<Exercise extends Draft>(lists: readonly (readonly Exercise[])[]): readonly Exercise[] {
  const newOnes = new NewExercises();
  const left = lists.map((exercises) => [...exercises]);
  const rounds: Exercise[][] = [];
  do
    rounds.push(
      left.flatMap((exercises) => {
        const place = exercises.findIndex((exercise) => newOnes.take(exercise));
        return exercises.splice(0, place < 0 ? exercises.length : place + 1).slice(place < 0 ? Infinity : place);
      }),
    );
  while (rounds.at(-1)!.length > 0);
  return rounds.flat();
}

/** A pupil who has answered one would find a whole sentence of it again in the other. */
export function sharesSentence(one: Draft, other: Draft): boolean {
  const known = new Set(partsOf(other).filter(isSentence));
  return partsOf(one).some((part) => isSentence(part) && known.has(part));
}
const isSentence = (part: string): boolean => (part.match(/\p{L}{2,}/gu)?.length ?? 0) > 3;
