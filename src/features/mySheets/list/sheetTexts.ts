/*
 * Words the small lines of a sheet's card from its stored entry. The lines are built alike: each
 * part becomes a text or an empty one, empty ones are filtered out, and the rest is joined, so a
 * missing part leaves no stray separator.
 */
import { dayOf, type Day } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { disciplineName } from '../../../core/disciplineNames';
import { counted } from '../../../core/numbers';
import { valueAt } from '../../../core/valueAt';
import { textOf } from '../../../data/json';
import { sessionText, type ListedSheet } from '../../sheetCopies';

const text = (value: unknown): string => textOf(value)?.trim() ?? '';

/** `Aujourd'hui`, `05/10/26`; of a sheet without a date, that. */
export function dateText({ generated }: ListedSheet, today: Day): string {
  if (!generated) return 'Sans date';
  const day = dayOf(generated);
  return day === today ? "Aujourd'hui" : formatShortDate(day);
}

/** `S. 5 · 2 pages · Aujourd'hui` */
export function infoLine(sheet: ListedSheet, today: Day): string {
  const { semaine, nb_pages: pages } = sheet.entry;
  const week = text(semaine);
  // Entries are loose data: a page count that is 0 or not a number is left out.
  const length = typeof pages === 'number' && pages > 0 ? counted(pages, 'page') : '';
  return [week && `S. ${week}`, length, dateText(sheet, today)].filter(Boolean).join(' · ');
}

/**
 * A kind that isn't a key here falls through to the evaluation flag.
 */
const types = { exercices: 'Exercices', approfondissement: 'Approfondissement' };
/** A lesson may have sheets of several kinds for one session. */
export const kindText = ({ entry, evaluation }: ListedSheet): string =>
  valueAt(types, text(entry['type_fiche'])) ?? (evaluation ? 'Évaluation' : 'Leçon');

/** `Mathématiques · CM1 · Séance 2 / 4` */
export function subtitle({ entry, discipline, levelText }: ListedSheet): string {
  // The narrower subject goes before the discipline when the entry has one.
  const subject = disciplineName(text(entry['sous_matiere']) || discipline);
  return [subject, levelText, sessionText(entry)].filter(Boolean).join(' · ');
}
