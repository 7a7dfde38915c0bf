import { formatShortDate } from '../../core/days';
import { safeParse } from '../../core/safeParse';
import { mapIn, textOf } from '../../data/json';
import type { StoredRecord } from '../../data/moduleRecords/recordReader';

/** A text of the record's data; empty where it has none. */
export function textIn({ donnees }: Pick<StoredRecord, 'donnees'>, name: string): string {
  const value = donnees[name];
  return typeof value === 'string' ? value : '';
}

/** The session that a sheet is for, as its head names it; empty for other records. */
export const sessionOfSheet = ({ donnees }: Pick<StoredRecord, 'donnees'>): string =>
  textOf(mapIn(mapIn(donnees['contenu'])['en_tete'])['Seance']) ?? '';

/** `05/10/26`; a text that is no date as it stands. */
export const dayText = (date: string): string => (safeParse(date) ? formatShortDate(date) : date);
