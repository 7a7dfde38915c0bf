import { compareTexts } from '../../../core/compareTexts';
import { daysBetween } from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import { valueAt } from '../../../core/valueAt';
import type { JsonMap } from '../../../data/json';
import { liveRecords } from '../../../data/moduleRecords/liveRecords';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { StoreValidationError } from '../../../data/storeErrors';
import type { ClassPupil } from '../home/KindergartenHome';
import { textIn } from '../recordTexts';

/** How a pupil does with what is observed: no marks, no ranks. In the order of every choice. */
export const appreciations = {
  acquis: { label: 'Acquis', short: 'A' },
  en_cours: { label: "En cours d'acquisition", short: 'EC' },
  non_acquis: { label: 'Non encore acquis', short: 'NA' },
  non_observe: { label: 'Non observé', short: undefined },
} as const;
export type Appreciation = keyof typeof appreciations;

export const isAppreciation = (value: unknown): value is Appreciation =>
  typeof value === 'string' && Object.hasOwn(appreciations, value);
/** Empty where the value is not on the scale. */
export const appreciationLabel = (value: unknown): string => (isAppreciation(value) ? appreciations[value].label : '');

/** Of whom it was noted, where the class no longer names them. */
export const removedPupil = 'Élève retiré de la classe';

export const appreciationOptions = (Object.keys(appreciations) as Appreciation[]).map((value) => ({
  value,
  label: appreciations[value].label,
}));

/** The data of an `observation` record. */
export interface Observation {
  readonly niveau: string;
  readonly discipline: string;
  /** `2026-10-05` */
  readonly date: string;
  readonly critere: string;
  /** The lesson during which it was observed. */
  readonly contexte: string;
  readonly fait_observe?: string;
  readonly aide?: string;
  readonly appreciation: Appreciation;
}
export const noLesson = 'Activités de la classe';

const requiredTexts = ['date', 'niveau', 'discipline', 'critere', 'contexte'] as const;
const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text) && safeParse(text) !== undefined;

/** Every observation passes it before it is stored. */
export function validateObservation(donnees: JsonMap): void {
  const refuse = (message: string) => {
    throw new StoreValidationError(message);
  };
  if (!isAppreciation(donnees['appreciation'])) refuse('Appréciation inconnue');
  for (const name of requiredTexts) {
    const value = donnees[name];
    if (typeof value !== 'string' || !value.trim()) refuse(`${name} obligatoire`);
  }
  if (typeof (donnees['fait_observe'] ?? '') !== 'string') refuse('fait_observe invalide');
  if (!isDay(donnees['date'] as string)) refuse('Date invalide');
  if (['note', 'score', 'rang', 'moyenne', 'bareme'].some((name) => name in donnees)) refuse('Suivi sans note ni rang');
}

/** What the teacher reads in place of the rules' own short texts. */
const sentences = {
  'critere obligatoire': 'Écrivez ce que vous observez.',
  'discipline obligatoire': "Choisissez d'abord une discipline.",
  'Date invalide': "Choisissez la date de l'observation.",
} satisfies Readonly<Record<string, string>>;
export const observationRefusal = (message: string): string => valueAt(sentences, message) ?? message;

/**
 * Observations that hold, without those that were corrected; of all pupils or of one. What was corrected to « Non observé »
 * is taken back: it was a mistake, and history has no other way to say so.
 */
export const visibleObservations = <
  R extends Pick<StoredRecord, 'id' | 'type' | 'student_id' | 'remplace_id' | 'cree_le' | 'donnees'>,
>(
  records: readonly R[],
  pupilId?: string,
): R[] =>
  liveRecords(records.filter(({ type }) => type === 'observation')).filter(
    ({ student_id, remplace_id, donnees }) =>
      (pupilId === undefined || student_id === pupilId) && !(remplace_id && donnees['appreciation'] === takenBack),
  );
const takenBack: Appreciation = 'non_observe';

type ObservedFor = Pick<Observation, 'discipline' | 'contexte' | 'critere' | 'date'>;

/** What was judged last of each pupil for one criterion of a lesson, within two weeks of a day. */
export const judgedAround = (observations: readonly StoredRecord[], observed: ObservedFor) =>
  lastOfEach(
    observations.filter(({ donnees }) => donnees['appreciation'] !== 'non_observe'),
    observed,
    14,
  );
/** What was noted last of each pupil for it on that day: what is noted now corrects that. */
export const notedOn = (observations: readonly StoredRecord[], observed: ObservedFor) =>
  lastOfEach(observations, observed, 0);

function lastOfEach(
  observations: readonly StoredRecord[],
  { discipline, contexte, critere, date }: ObservedFor,
  days: number,
): ReadonlyMap<string, StoredRecord> {
  const criterion = comparedCriterion(critere);
  const isSame = (record: StoredRecord) =>
    textIn(record, 'contexte') === contexte &&
    textIn(record, 'discipline') === discipline &&
    Math.abs(daysBetween(date, textIn(record, 'date'))) <= days &&
    comparedCriterion(textIn(record, 'critere')) === criterion; // last: it is asked at each keystroke
  const found = latestFirst(observations.filter(isSame), []).toReversed();
  return new Map(found.map((record) => [record.student_id ?? '', record]));
}

/** It is typed anew for each group of the class. Accents and signs stay: « à » and « a », « < » and « > » differ. */
const comparedCriterion = (text: string): string =>
  text.toLowerCase().replaceAll('’', "'").replace(/\s+/g, ' ').trim().replace(/ ?\.$/, '');

/** The latest day first, and on it what was entered last; a class observed at once stands in the order of its pupils. */
export function latestFirst(observations: readonly StoredRecord[], pupils: readonly ClassPupil[]): StoredRecord[] {
  const places = new Map(pupils.map(({ id }, index) => [id, index]));
  const placeOf = ({ student_id }: StoredRecord) => places.get(student_id ?? '') ?? places.size;
  const enteredAt = (record: StoredRecord) => textIn(record, 'date').padEnd(10) + record.cree_le.slice(0, 16);
  return observations.toSorted(
    (one, other) => compareTexts(enteredAt(other), enteredAt(one)) || placeOf(one) - placeOf(other),
  );
}
