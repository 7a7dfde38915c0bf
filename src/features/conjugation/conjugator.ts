import { withoutPronoun } from '../../core/frenchWords';
import { normaliseSearchText } from '../../core/searchText';
import type { App } from '../../app';
import type { Mood, TenseDescriptor } from './tenses';

/** An ending, or several of which the first is the usual one. */
type Ending = string | readonly string[];
/** `il`, `im` and `ils` stand for one person of a verb that lacks the others. */
type Person = Partial<Record<'i' | 'il' | 'im' | 'ils', Ending>>;
type Model = Partial<Record<string, Partial<Record<string, Person | readonly Person[]>>>>;

interface Verb {
  /** Its model, whose name ends with the infinitive's ending: `aim:er`. */
  readonly t: string;
  readonly aux: string | readonly string[];
  /** « je hais », but « j'habite ». */
  readonly h?: 'aspiré';
}

/** je, tu, il, nous, vous, ils: nothing where the verb has no such form. */
export type PersonForms = readonly (string | undefined)[];
export type VerbGroup = 1 | 2 | 3;

const mostFound = 30;
const initials = 'abcdefghijklmnopqrstuvwxyzéèêîôœ';
const normalise = (verb: string) => verb.trim().toLowerCase();
const firstOf = <T>(value: T | readonly T[] | undefined): T | undefined => [value].flat()[0] as T | undefined;

/** Every form of a verb is its stem with an ending of its model, or an auxiliary with its participle. */
export class ConjugationEngine {
  readonly allVerbs: readonly string[];
  /** Each verb without its accents, from the first search on. */
  #plain: readonly (readonly [verb: string, plain: string])[] | undefined;

  constructor(
    readonly known: Readonly<Record<string, Verb>>,
    readonly models: Readonly<Record<string, Model>>,
  ) {
    // The auxiliaries of impersonal verbs are entries too, but no verbs to look up.
    this.allVerbs = Object.keys(known)
      .filter((verb) => initials.includes(verb[0]!))
      .toSorted(new Intl.Collator('fr').compare);
  }

  verbExists = (verb: string): boolean => Object.hasOwn(this.known, normalise(verb));

  /** Those that begin with the text, typed with or without its accents; the verb itself before all others. */
  searchVerbs(text: string): readonly string[] {
    const query = normaliseSearchText(withoutPronoun(text));
    if (!query) return [];
    this.#plain ??= this.allVerbs.map((verb) => [verb, normaliseSearchText(verb)]);
    const found = this.#plain.filter(([, plain]) => plain.startsWith(query));
    const [whole, longer] = [true, false].map((isWhole) => found.filter(([, plain]) => (plain === query) === isWhole));
    return [...whole!, ...longer!].slice(0, mostFound).map(([verb]) => verb);
  }

  auxiliariesOf = (verb: string): readonly string[] => [this.known[verb]!.aux].flat();

  isAspirated = (verb: string): boolean => this.known[verb]?.h === 'aspiré';

  /** Without an auxiliary, compound tenses take the verb's first one. */
  conjugate(
    verb: string,
    { mood, key, auxiliary }: TenseDescriptor,
    chosen = this.auxiliariesOf(verb)[0]!,
  ): PersonForms {
    if (!auxiliary) return this.#simple(verb, mood, key);
    const participle = this.pastParticiple(verb);
    if (!participle) return [];
    const agrees = chosen.endsWith('être');
    return this.#simple(chosen, auxiliary.mood, auxiliary.key).map(
      (form, person) => form && `${form} ${agrees ? agreed(participle, person > 2) : participle}`,
    );
  }

  pastParticiple(verb: string): string | undefined {
    const { stem, model } = this.#partsOf(verb);
    const ending = firstOf(firstOf(model?.['participle']?.['past-participle'])?.i);
    return ending === undefined ? undefined : stem + ending;
  }

  groupOf(verb: string): VerbGroup {
    if (verb.endsWith('er') && verb !== 'aller') return 1;
    if (!/[iï]r$/.test(verb)) return 3;
    return /[iï]ssons$/.test(this.#simple(verb, 'indicative', 'present')[3] ?? '') ? 2 : 3;
  }

  #partsOf(verb: string): { stem: string; model: Model | undefined } {
    const name = this.known[verb]?.t ?? '';
    const ending = name.slice(name.lastIndexOf(':') + 1);
    const stem = verb.endsWith(ending) ? verb.slice(0, verb.length - ending.length) : verb;
    return { stem, model: this.models[name] };
  }

  #simple(verb: string, mood: Mood, key: string): PersonForms {
    const { stem, model } = this.#partsOf(verb);
    const forms = Array.from<string | undefined>({ length: 6 });
    const put = (person: number, ending: Ending | undefined) => {
      if (ending !== undefined) forms[person] = stem + firstOf(ending);
    };
    const persons = mood === 'infinitive' ? [2] : mood === 'imperative' ? [1, 3, 4] : [0, 1, 2, 3, 4, 5];
    for (const [index, entry] of [model?.[mood]?.[key] ?? []].flat().entries()) {
      put(persons[index]!, entry.i);
      put(2, entry.im ?? entry.il);
      put(5, entry.ils);
    }
    return forms;
  }
}

/** With « être » the participle agrees with the subject, whom only the teacher knows: `allé(e)`, `éclos(es)`. */
const agreed = (participle: string, several: boolean): string =>
  !several ? `${participle}(e)` : participle.endsWith('s') ? `${participle}(es)` : `${participle}(e)s`;

/** Read when it is first opened; a reading that failed is tried again at the next opening. */
export const conjugation = ({ platform }: App) => {
  let loaded: Promise<ConjugationEngine> | undefined;
  const read = async () => {
    const files = ['conjugation/verbs-fr.json', 'conjugation/conjugation-fr.json'];
    const [verbs, models] = await Promise.all(files.map((file) => platform.readAsset(file)));
    return new ConjugationEngine(JSON.parse(verbs!), JSON.parse(models!));
  };
  return {
    load: (): Promise<ConjugationEngine> =>
      (loaded ??= read().catch((failure: unknown) => {
        loaded = undefined;
        throw failure;
      })),
  };
};
