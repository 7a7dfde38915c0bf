import type { Conjugator } from '../../src/features/conjugation/conjugator';
import { linesOf, type Line } from '../../src/features/conjugation/lines';
import { tenses, type Tense } from '../../src/features/conjugation/tenses';
import type { Draft, Rule, Task } from './exercise';
import { wordsOf, type Words } from './words';

const tense = (mood: string, label: string): Tense => tenses.find((one) => one.mood === mood && one.label === label)!;
/** How lessons name a tense, the longer names first. */
const named: readonly (readonly [name: RegExp, said: string, tense: Tense])[] = [
  [/passé composé/i, 'au passé composé', tense('indicative', 'Passé composé')],
  [/passé simple/i, 'au passé simple', tense('indicative', 'Passé simple')],
  [/plus-que-parfait/i, 'au plus-que-parfait', tense('indicative', 'Plus-que-parfait')],
  [/futur antérieur/i, 'au futur antérieur', tense('indicative', 'Futur antérieur')],
  [/passé antérieur/i, 'au passé antérieur', tense('indicative', 'Passé antérieur')],
  [/conditionnel passé/i, 'au conditionnel passé', tense('conditional', 'Passé')],
  [/conditionnel/i, 'au conditionnel présent', tense('conditional', 'Présent')],
  [/subjonctif/i, 'au subjonctif présent', tense('subjunctive', 'Présent')],
  [/impératif/i, "à l'impératif présent", tense('imperative', 'Présent')],
  [/imparfait/i, "à l'imparfait", tense('indicative', 'Imparfait')],
  [/futur/i, 'au futur', tense('indicative', 'Futur simple')],
  [/présent/i, 'au présent', tense('indicative', 'Présent')],
];
const groups: readonly (readonly [RegExp, readonly string[]])[] = [
  [/-ger|-cer/, ['manger', 'ranger', 'nager', 'lancer', 'commencer', 'avancer']],
  [/deuxième groupe|en -ir/, ['finir', 'grandir', 'choisir', 'obéir', 'réussir']],
  [/-yer/, ['payer', 'nettoyer', 'essuyer', 'balayer']],
  [/-eler|-eter/, ['appeler', 'jeter', 'épeler']],
  [/trois groupes/, ['chanter', 'finir', 'prendre', 'parler', 'choisir', 'venir']],
  [/-indre/, ['peindre', 'craindre', 'éteindre']],
  [/-dre|-tre/, ['prendre', 'vendre', 'mettre', 'battre']],
  [/./, ['chanter', 'parler', 'jouer', 'laver', 'porter', 'marcher', 'écouter', 'danser']],
];

export const conjugationRules = ({ conjugator }: Words): readonly Rule[] => [
  {
    when: /présent|futur|imparfait|passé|conditionnel|subjonctif|impératif/i,
    make: (task) => tables(conjugator, task),
  },
  { when: /présent|futur|imparfait|passé|conditionnel|subjonctif/i, make: (task) => persons(conjugator, task) },
];

const said = ({ pronoun = '', form }: Line): string => {
  const who = pronoun.replace('/elle/on', '').replace('/elles', '');
  return who.startsWith('(') || !who ? form : `${who}${who.endsWith("'") ? '' : ' '}${form}`;
};

function chosenVerbs(conjugator: Conjugator, title: string): readonly string[] {
  const infinitives = wordsOf(title).filter((word) => /(er|ir|re|oir)$/.test(word) && conjugator.has(word));
  return infinitives.length > 0 ? infinitives : groups.find(([pattern]) => pattern.test(title))![1];
}
/** What a lesson on a tense asks; nothing where it only tells tenses apart. */
function wanted(conjugator: Conjugator, { lesson: { title } }: Task) {
  if (/reconnaître|distinguer|valeurs|choisir|accord|participe/i.test(title)) return undefined;
  const found = named.find(([name]) => name.test(title));
  return found && { when: found[1], tense: found[2], verbs: chosenVerbs(conjugator, title) };
}

/** One verb with all its persons. */
function tables(conjugator: Conjugator, task: Task): Draft | undefined {
  const asked = wanted(conjugator, task);
  if (!asked) return undefined;
  const verb = task.draw.one(asked.verbs);
  const lines = linesOf(conjugator, verb, asked.tense).map(said);
  if (lines.length < 3) return undefined;
  return {
    consigne: `Conjugue le verbe « ${verb} » ${asked.when}, à toutes les personnes.`,
    sujet: [['lignes', lines.length > 3 ? 3 : 2]],
    corrige: [['items', lines]],
  };
}

/** Several verbs, one person each. */
function persons(conjugator: Conjugator, task: Task): Draft | undefined {
  const asked = wanted(conjugator, task);
  if (!asked) return undefined;
  const lines = task.draw.several(4, () => {
    const verb = task.draw.one(asked.verbs);
    const all = linesOf(conjugator, verb, asked.tense);
    const line = all.length > 0 ? task.draw.one(all) : undefined;
    return { verb, line };
  });
  const whole = lines.filter((each): each is { verb: string; line: Line } => each.line !== undefined);
  if (whole.length < 3) return undefined;
  const whoOf = (line: Line) =>
    said({ ...line, form: '' })
      .trim()
      .replace(/^j'$/, 'je');
  return {
    consigne: `Écris les verbes entre parenthèses ${asked.when}.`,
    sujet: [['items', whole.map(({ verb, line }) => `${whoOf(line)} (${verb}) : ……`)]],
    corrige: [['items', whole.map(({ line }) => said(line))]],
  };
}
