/*
 * Finds pupils' books in one fixed table. One lookup joins level and discipline into a key and
 * gives undefined where the table has no entry; the other gathers the books whose keys begin with
 * the level.
 */
import { normaliseLabelKey } from '../../../core/labels';
import { valueAt } from '../../../core/valueAt';

/**
 * A key is the lower-case level, a bar and the discipline as `normaliseLabelKey` writes it;
 * spelled otherwise, `usualManual` would miss it. For `CE1`, `manualsOf` meets Kosmos twice and
 * Oxygène once, and returns two names.
 */
const manuals = {
  'cp1|mathematiques': 'Le Déchiffrable CP1',
  'cp2|mathematiques': 'Le Déchiffrable CP2',
  'cp1|francais': 'Le Décodable CP1',
  'cp2|francais': 'Le Décodable CP2',
  'ce1|histoire': 'Kosmos',
  'ce1|geographie': 'Kosmos',
  'ce1|sciences technologie': 'Oxygène',
  'ce2|histoire': 'Kosmos',
  'ce2|geographie': 'Kosmos',
  'ce2|sciences technologie': 'Oxygène',
  'cm1|francais': 'Tabala',
  'cm1|mathematiques': 'Matrice',
  'cm1|histoire': 'Kosmos',
  'cm1|geographie': 'Kosmos',
  'cm1|sciences technologie': 'Eburnie',
  'cm2|francais': "Je lis et j'écris",
  'cm2|mathematiques': 'Supernova',
  'cm2|histoire': 'Frat Mat',
  'cm2|geographie': 'Frat Mat',
  'cm2|sciences technologie': 'Eburnie',
} satisfies Readonly<Record<string, string>>;

/** The pupils' book that most classes of a level use for a discipline. */
export const usualManual = (level: string, discipline: string): string | undefined =>
  valueAt(manuals, `${level.toLowerCase()}|${normaliseLabelKey(discipline)}`);

/** Those of a level, each once. */
export const manualsOf = (level: string): readonly string[] => [
  ...new Set(
    Object.entries(manuals).flatMap(([key, manual]) => (key.startsWith(`${level.toLowerCase()}|`) ? [manual] : [])),
  ),
];
