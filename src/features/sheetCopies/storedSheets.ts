import { safeParse } from '../../core/safeParse';
import { textOf, type JsonMap } from '../../data/json';

/** What the backend tells of a sheet in lists; any of it may be missing. */
export type SheetEntry = Readonly<JsonMap>;

/** Only a sheet with an identifier can be opened, kept or deleted. */
export const sheetIdOf = (sheet: SheetEntry): string | undefined =>
  typeof sheet['fiche_id'] === 'string' ? sheet['fiche_id'] : undefined;

/** `Séance 1/2`, however the backend writes it; one with a name has that alone; nothing where it tells none. */
export function sessionText(sheet: SheetEntry): string {
  const session = (textOf(sheet['seance']) ?? '').trim().replace(/(?<!\s)\s*\/\s*/, '/');
  return /^(s([ée]ance)?\s*)?\d/i.test(session) ? `Séance ${session.replace(/^\D+/, '')}` : session;
}

/** A moment as the backend writes it: without a zone it is UTC. */
export function storedMoment(value: unknown): Date | undefined {
  const text = (textOf(value) ?? '').trim();
  if (/(Z|[+-]\d\d:?\d\d)$/i.test(text) && text.includes(':')) return safeParse(text);
  return safeParse(text.includes(':') ? `${text}Z` : `${text}T00:00Z`);
}

const keptFor = 30 * 86_400_000;
/** Copies of a sheet stay on the phone for 30 days after it was generated. */
export const copiesEnd = (generated: Date): Date => new Date(generated.getTime() + keptFor);
