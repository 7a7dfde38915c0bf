import { listIn, readJsonMap, textOf, type JsonMap } from '../../data/json';
import { replaceText } from '../../data/keptObject';
import type { Preferences } from '../../platform/platform';

/** What is typed for a class. */
export interface RecapEntries {
  /** Learnt in the class, as the poems: six texts each, some of them empty. */
  readonly songs: readonly string[];
  readonly poems: readonly string[];
  /** Who signs, where it is not who the profile names. */
  readonly teacher?: TypedName | undefined;
  readonly director?: TypedName | undefined;
}
export interface TypedName {
  readonly name: string;
  /** Whom the profile named then. */
  readonly insteadOf?: string | undefined;
}

/** A typed name holds until the profile names somebody else; without one it is who `signs` for the class. */
export const nameFor = (typed: TypedName | undefined, ofProfile: string, signs = ofProfile): string =>
  typed && (typed.insteadOf ?? ofProfile) === ofProfile ? typed.name : signs;

export const recapEntriesKey = (classId: string): string => `tableau_recap_saisies_${classId}`;

/** Always six, without the blanks around them. */
export const normaliseRecapEntries = (texts: readonly string[]): string[] =>
  Array.from({ length: 6 }, (_, index) => texts[index]?.trim() ?? '');

const readRecapEntryList = (value: unknown): string[] =>
  normaliseRecapEntries(listIn(value).map((entry) => textOf(entry) ?? ''));

export function loadRecapEntries(preferences: Preferences, classId: string): RecapEntries {
  const stored = readJsonMap(preferences.getText(recapEntriesKey(classId)));
  return {
    ...{ songs: readRecapEntryList(stored?.['chants']), poems: readRecapEntryList(stored?.['poesies']) },
    ...{ teacher: typedName(stored, 'enseignant'), director: typedName(stored, 'directeur') },
  };
}

/** None where it was emptied: the profile's serves again. */
function typedName(stored: JsonMap | undefined, role: string): TypedName | undefined {
  const name = textOf(stored?.[role]);
  return name?.trim() ? { name, insteadOf: textOf(stored?.[`${role}_du_profil`]) } : undefined;
}

/** Whether the phone has taken them. A text that could not be read is set aside before anything is written over it. */
export function saveRecapEntries(
  preferences: Preferences,
  classId: string,
  { songs, poems, teacher, director }: RecapEntries,
): Promise<boolean> {
  return replaceText(
    preferences,
    recapEntriesKey(classId),
    JSON.stringify({
      ...{ chants: songs, poesies: poems },
      ...{ enseignant: teacher?.name, enseignant_du_profil: teacher?.insteadOf },
      ...{ directeur: director?.name, directeur_du_profil: director?.insteadOf },
    }),
  );
}
