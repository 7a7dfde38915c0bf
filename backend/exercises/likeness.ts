import type { Block, Draft } from './exercise';
import { answersIn } from './onPaper';

/** Exercises are compared again and again. */
function remembered<Value>(make: (draft: Draft) => Value): (draft: Draft) => Value {
  const known = new WeakMap<Draft, Value>();
  return (draft) => {
    const value = known.get(draft) ?? make(draft);
    known.set(draft, value);
    return value;
  };
}

/** What a pupil works on: each question, word or number; « 3 ou 4 » is « 4 ou 3 ». */
const partsOf = remembered(({ consigne, sujet }): readonly string[] => partsIn(consigne, sujet));
/** Those that are answered: words to choose from and numbers to put in order come again. */
const questionsOf = remembered(({ consigne, sujet }): readonly string[] =>
  partsIn(
    consigne,
    sujet.filter(([kind]) => kind === 'items' || kind === 'questions' || kind === 'operations'),
  ),
);
const partsIn = (consigne: string, sujet: readonly Block[]): readonly string[] =>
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
    // « Où se trouve Kong : au nord ou au sud ? » is « Où se trouve Kong ? »
    .map((part) => part.replace(/ ……$/, '').replace(/(?:\s: [^:]* ou [^:]*)?\s\?$/, ' ?'))
    .map((part) => (isStory.test(part) ? part.replaceAll(/\d[\d\s,]*/g, '0 ') : part))
    .map((part) => part.split(/\s+/).toSorted().join(' '));
const shortestStory = 40;
/** With other numbers it is the same. */
const isStory = new RegExp(`^.{${shortestStory},}[.?!]$`, 'su');

/** Takes exercises as long as they bring something new: the same words in another order, or the same numbers, do not. */
export class NewExercises {
  readonly #taken: { readonly consigne: string; readonly parts: ReadonlySet<string> }[] = [];
  readonly #said: readonly ReadonlySet<string>[];

  /** `said`: what was asked elsewhere, by sentences; whoever asks it in other words asks it again. */
  constructor(said: readonly string[] = []) {
    this.#said = said.map(stemsIn);
  }

  take(draft: Draft): boolean {
    const isRepeated = this.repeats(draft);
    if (!isRepeated) this.#taken.push({ consigne: askedIn(draft), parts: new Set(partsOf(draft)) });
    return !isRepeated;
  }

  /** How much of it was asked before, in any of those taken or in itself: « 15 + 29 » is « 29 + 15 ». */
  askedAgain = (draft: Draft): number => questionsOf(draft).filter(this.#isAsked).length;
  readonly #isAsked = (question: string, place: number, all: readonly string[]): boolean =>
    (all.indexOf(question) < place && question.length < shortestStory) ||
    this.#taken.some(({ parts }) => parts.has(question)) ||
    this.#said.some((stems) => areAlike(stemsIn(question), stems, 2, 0.75));

  /** Without the few questions that were asked before, where each has its own answer. */
  shortened(draft: Draft): Draft {
    const [asked, ...others] = draft.sujet;
    const [right] = draft.corrige;
    const known = questionsOf(draft).map(this.#isAsked);
    const isList =
      (asked?.[0] === 'items' || asked?.[0] === 'operations') &&
      right?.[0] === 'items' &&
      asked[1].length === known.length &&
      right[1].length === known.length;
    const again = known.filter(Boolean).length;
    if (!isList || again === 0 || 2 * again >= known.length) return draft;
    const isNew = (_: string, place: number) => !known[place];
    return {
      ...draft,
      sujet: [[asked[0], asked[1].filter(isNew)], ...others],
      corrige: [['items', right[1].filter(isNew)], ...draft.corrige.slice(1)],
    };
  }

  /** Whether half of it was asked in one of those taken, or half of its questions in all of them. */
  repeats(draft: Draft): boolean {
    const parts = partsOf(draft);
    const again = this.askedAgain(draft);
    return (
      (again > 0 && 2 * again >= questionsOf(draft).length) ||
      this.#taken.some((other) =>
        parts.length === 0 || other.parts.size === 0
          ? askedIn(draft) === other.consigne
          : 2 * parts.filter((part) => other.parts.has(part)).length >= parts.length,
      )
    );
  }
}
/** « Donne un autre titre à ce texte » asks something else of each text. */
const askedIn = ({ consigne, texte }: Draft): string => `${texte?.id ?? ''} ${consigne}`;

/** The first of each list, then the second ones. */
export function inTurn<Item>(lists: readonly (readonly Item[])[]): readonly Item[] {
  const most = Math.max(0, ...lists.map(({ length }) => length));
  return Array.from({ length: most }, (_, place) => lists.flatMap((items) => items[place] ?? [])).flat();
}

/**
 * The same, but each list goes on to the next one that brings something new: if there is one, of a kind that was not
 * asked yet.
 */
export function newInTurn<Exercise extends Draft>(lists: readonly (readonly Exercise[])[]): readonly Exercise[] {
  const found: Exercise[] = [];
  const newOnes = new NewExercises();
  const sentences = new Set<string>();
  const isNew = (exercise: Exercise) =>
    !newOnes.repeats(exercise) && !partsOf(exercise).some((part) => sentences.has(part));
  const isOfNewKind = (exercise: Exercise) => !found.some((other) => kindOf(other) === kindOf(exercise));
  let left = lists;
  while (left.length > 0)
    left = left.flatMap((exercises) => {
      const fresh = exercises.filter(isNew);
      const next = fresh.find(isOfNewKind) ?? fresh[0];
      if (!next) return [];
      newOnes.take(next);
      found.push(next);
      for (const part of partsOf(next).filter(isSentence)) sentences.add(part);
      return [fresh.filter((exercise) => exercise !== next)];
    });
  return found;
}

/** Another verb or letter is asked about in the same way. */
const kindOf = ({ consigne }: Draft): string => consigne.replaceAll(/«[^«»]+»/g, '');

/** A pupil who has answered one would find a whole sentence of it again in the other, with a word more or less. */
export const sharesSentence = (one: Draft, other: Draft): boolean =>
  partsOf(one).some((part) => isSentence(part) && partsOf(other).includes(part)) ||
  saysAgain(one, other, 1) ||
  isModelOf(one, other) ||
  isModelOf(other, one);
/** Questions that lead through a riddle, and « Écris une devinette. » : the same text answers both. */
const isModelOf = ({ corrige }: Draft, other: Draft): boolean => {
  const model = other.corrige.at(-1)?.[1];
  return (
    typeof model === 'string' &&
    model.startsWith('Par exemple : ') &&
    answersIn(corrige).some((answer) => isSentence(answer) && model.includes(answer))
  );
};
const isSentence = (part: string): boolean => (part.match(/\p{L}{2,}/gu)?.length ?? 0) > 3;

/** Whether one exercise tells what the other wants to know: a name, a year, some words, or what it says of a thing. */
export function givesAway(one: Draft, other: Draft): boolean {
  const { consigne, corrige, texte } = other;
  if (texte || !consigne.startsWith('Réponds')) return false;
  if (saysAgain(one, other, 0.6)) return true;
  const told = JSON.stringify([one.consigne, one.sujet]).toLowerCase();
  return corrige
    .flatMap((block) => (typeof block[1] === 'string' ? block[1].split(' ; ') : (block[1] as readonly string[])))
    .some((answer) => isTelling.test(answer) && told.includes(answer.toLowerCase()));
}
/** « deux », « non » and « rouge » stand everywhere. */
const isTelling = /^(?=.*[\p{Lu}\d]).{4,}$|^\S+ \S+ \S/u;
/** « Pourquoi est-il injuste de punir toute la classe ? » and « Punir toute la classe est injuste. » */
const stemsIn = (sentence: string): ReadonlySet<string> =>
  new Set(sentence.toLowerCase().match(/(?<!\p{L})\p{L}{4,5}/gu));
const stemsOf = remembered((draft): readonly ReadonlySet<string>[] =>
  [...partsOf(draft).filter(isSentence), ...factsIn(draft)].map(stemsIn),
);
/** « Il dirige la commune. maire » and « Qui dirige la commune ? le maire » : a question with its short answer, a word with its definition. */
function factsIn({ sujet, corrige }: Draft): readonly string[] {
  const [asked] = sujet;
  const [right] = corrige;
  if (right?.[0] === 'table') return right[1].slice(1).map((row) => row.join(' '));
  const answers = answersIn(corrige);
  if (asked?.[0] === 'appar')
    return answers.map((answer) =>
      answer.replace(/^(\d+) – ([a-z])/, (_, __, letter: string) => asked[2][letter] ?? ''),
    );
  const questions = asked?.[0] === 'items' || asked?.[0] === 'questions' ? asked[1] : [];
  if (answers.length !== questions.length) return [];
  return questions.flatMap((question, place) =>
    isShort.test(answers[place]!) ? `${question.replace(/^Elles? /, '')} ${answers[place]}` : [],
  );
}
const isShort = /^(?!(vrai|faux|bien|pas bien|oui|non)$)\S+( \S+){0,2}$/;
function saysAgain(one: Draft, other: Draft, share: number): boolean {
  return stemsOf(one).some((stems) => stemsOf(other).some((others) => areAlike(stems, others, 3, share)));
}
function areAlike(stems: ReadonlySet<string>, others: ReadonlySet<string>, fewest: number, share: number): boolean {
  const least = Math.min(stems.size, others.size);
  return least >= fewest && [...stems].filter((stem) => others.has(stem)).length >= share * least;
}
