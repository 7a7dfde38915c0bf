import { isNoBirthDate, isPupilsBirth, parseBirthDate, parseTypedBirthDate } from '../../../core/birthDates';
import type { Day } from '../../../core/clock';
import { formatFullDate, formatShortDate } from '../../../core/days';
import { capitaliseSmallName } from '../../../core/names';
import { numberProblem, typedNumber } from '../../../core/numbers';
import { replacedNumberProblem } from '../../../core/phoneNumbers';
import type { JsonMap } from '../../../data/json';
import { pupilFields, type PupilFields } from '../../../data/records';
import { fieldText, nationalityOf, sexOf, withoutCertificateOf } from '../pupilRecord';

export const conductWords = [
  'Excellente',
  'Très bonne',
  'Bonne',
  'Assez bonne',
  'Passable',
  'Médiocre',
  'Mauvaise',
] as const;

const { ordre: _rank, profil_apprenants: _profile, ...inForm } = pupilFields;
export type EntryField = keyof typeof inForm;
const fieldNames = Object.keys(inForm) as EntryField[];
/** What stands in the form while it is filled in; an empty text where there is nothing. */
export type PupilEntry = Readonly<Record<EntryField, string>>;

export function entryOf(pupil: PupilFields, today: Day): PupilEntry {
  const born = parseBirthDate(fieldText(pupil.date_naissance), today);
  return {
    ...(Object.fromEntries(fieldNames.map((name) => [name, fieldText(pupil[name])])) as PupilEntry),
    sexe: sexOf(pupil) ?? '',
    nationalite: nationalityOf(pupil) ?? '',
    sans_extrait: withoutCertificateOf(pupil) ?? '',
    ...(born && { date_naissance: shownBirthDate(born, today) }),
  };
}

/** `07/03/15`; with the whole year where two digits would be read as that of another century. */
function shownBirthDate(born: Day, today: Day): string {
  const short = formatShortDate(born);
  return parseBirthDate(short, today) === born ? short : formatFullDate(born);
}

/** With what was typed before the phone ended the application. */
export function withTyped(entry: PupilEntry, typed: JsonMap | undefined): PupilEntry {
  const texts = fieldNames.flatMap((name) => (typeof typed?.[name] === 'string' ? [[name, typed[name]] as const] : []));
  return texts.length > 0 ? { ...entry, ...Object.fromEntries(texts) } : entry;
}

/** Nothing where no whole number was typed. */
const yearsOf = (text: string): number | undefined => typedNumber(text, { whole: true }) ?? undefined;

type Years = 'scolarite_classe' | 'scolarite_totale';
export type EntryErrors = { readonly [Field in 'nom' | 'prenoms' | 'date_naissance' | 'contacts' | Years]?: string };
/**
 * What keeps the form from being saved, in its order: also half a date or number in the place of a whole one, which would
 * stay without a word. Years that are `opened` as they are stored, words or not, never do.
 */
export function entryErrors(entry: PupilEntry, opened: PupilEntry, today: Day): EntryErrors {
  const yearsError = (field: Years) => {
    const text = entry[field];
    if (text === opened[field]) return {};
    const problem =
      numberProblem(text, { whole: true }) ?? (yearsOf(text) === 0 && 'Commence à 1, année en cours comprise.');
    return problem ? { [field]: problem } : {};
  };
  const number = replacedNumberProblem(opened.contacts, entry.contacts);
  return {
    ...(!entry.nom.trim() && { nom: 'Nom obligatoire.' }),
    ...(!entry.prenoms.trim() && { prenoms: 'Prénoms obligatoires.' }),
    ...(opened.date_naissance &&
      !isNoBirthDate(opened.date_naissance, today) &&
      isNoBirthDate(entry.date_naissance, today) && { date_naissance: noDate }),
    ...yearsError('scolarite_classe'),
    ...yearsError('scolarite_totale'),
    ...(number && { contacts: number }),
  };
}

const noDate = "Cette date n'existe pas : à vérifier.";

/** Neither this nor the next keeps the form from being saved. */
export function birthDateWarning({ date_naissance }: PupilEntry, today: Day): string | undefined {
  if (isNoBirthDate(date_naissance, today)) return noDate;
  const born = parseTypedBirthDate(date_naissance, today);
  return born && !isPupilsBirth(born, today) ? `Né(e) en ${born.slice(0, 4)} : à vérifier.` : undefined;
}

export function schoolingWarning(entry: PupilEntry): string | undefined {
  const [inClass, total] = [yearsOf(entry.scolarite_classe), yearsOf(entry.scolarite_totale)];
  return inClass !== undefined && total !== undefined && total < inClass
    ? 'La scolarité en classe dépasse la scolarité totale : à vérifier.'
    : undefined;
}

export const isRepeating = ({ scolarite_classe }: Pick<PupilEntry, 'scolarite_classe'>): boolean =>
  (yearsOf(scolarite_classe) ?? 0) >= 2;

type EnteredFields = Record<Exclude<EntryField, Years>, string | null> & Record<Years, number | null>;

/** What the form says, as it is stored; null where it says nothing. */
export function enteredFields(entry: PupilEntry, today: Day): EnteredFields {
  const texts = Object.fromEntries(fieldNames.map((name) => [name, entry[name].trim() || null]));
  return {
    ...(texts as Record<EntryField, string | null>),
    // Not every keyboard follows the fields' wish for capitals, and documents print the name as it is stored.
    nom: texts['nom']?.toLocaleUpperCase('fr') ?? null,
    prenoms: texts['prenoms'] ? capitaliseSmallName(texts['prenoms']) : null,
    date_naissance: parseTypedBirthDate(entry.date_naissance, today) ?? texts['date_naissance']!,
    scolarite_classe: yearsOf(entry.scolarite_classe) ?? null,
    scolarite_totale: yearsOf(entry.scolarite_totale) ?? null,
  };
}

/**
 * Only what the teacher changed: another phone may have changed the rest. It is compared with what is stored, which may
 * be written otherwise than the form would write it. A field that was emptied is an empty text.
 */
export function changedFields(before: PupilFields, entry: PupilEntry, today: Day): PupilFields {
  const [opened, entered] = [entryOf(before, today), enteredFields(entry, today)];
  return Object.fromEntries(
    fieldNames
      .filter((name) => entry[name].trim() !== opened[name] && (entered[name] ?? '') !== (before[name] ?? ''))
      .map((name) => [name, entered[name] ?? '']),
  );
}
