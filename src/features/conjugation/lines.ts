import type { ConjugationEngine } from './conjugator';
import { moods, type TenseDescriptor } from './tenses';

export interface Line {
  /** `je`, `j'`, `il/elle/on`; in brackets what is only understood. */
  readonly pronoun?: string;
  readonly form: string;
}

const pronouns = ['je', 'tu', 'il/elle/on', 'nous', 'vous', 'ils/elles'];

/** The forms of one tense as they are said; none where the verb lacks the tense. */
export function linesOf(
  conjugator: ConjugationEngine,
  verb: string,
  tense: TenseDescriptor,
  auxiliary?: string,
): readonly Line[] {
  const impersonal = conjugator.auxiliariesOf(verb)[0]!.startsWith('(il) ');
  const elided = conjugator.isAspirated(verb) ? /^[aeiouéèêîôœ]/ : /^[aehiouéèêîôœ]/;
  return conjugator.conjugate(verb, tense, auxiliary).flatMap((form, person) => {
    if (!form) return [];
    if (tense.mood === 'infinitive') return { form };
    if (tense.mood === 'imperative') return { pronoun: `(${pronouns[person]})`, form };
    const pronoun = person === 0 && elided.test(form) ? "j'" : person === 2 && impersonal ? 'il' : pronouns[person]!;
    return { pronoun, form };
  });
}

/** What is put into a lesson or a message. */
export function copiedText(verb: string, tense: TenseDescriptor, lines: readonly Line[]): string {
  const mood = moods.find(({ value }) => value === tense.mood)!.label;
  const said = lines.map(({ pronoun = '(', form }) =>
    pronoun.startsWith('(') ? form : `${pronoun}${pronoun.endsWith("'") ? '' : ' '}${form}`,
  );
  return [`${verb} — ${mood}, ${tense.label}`, ...said].join('\n');
}

/** `(il) avoir` is how the tables name the auxiliary of a verb that has one person only. */
export const auxiliaryName = (auxiliary: string): string => auxiliary.replace(/^\(.*?\) /, '');

export const groupLabel = (group: number): string => (group === 1 ? '1er groupe' : `${group}e groupe`);

/** `Verbe du 3e groupe • Auxiliaire être ou avoir` */
export const describeVerb = (conjugator: ConjugationEngine, verb: string): string =>
  `Verbe du ${groupLabel(conjugator.groupOf(verb))} • Auxiliaire ${conjugator.auxiliariesOf(verb).map(auxiliaryName).join(' ou ')}`;
