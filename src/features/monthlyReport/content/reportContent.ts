import type { YearMonth } from '../../../core/days';
import { kindergartenLevels, primaryLevels, type Level } from '../../../core/levels';
import { isJsonMap, mapIn, textsIn, type JsonMap } from '../../../data/json';
import { schoolYearOfMonth } from './months';

type Texts<Key extends string> = Readonly<Record<Key, string>>;
/** `null`: not answered yet. */
type Answers<Key extends string> = Readonly<Record<Key, boolean | null>>;
type Counts<Key extends string> = Readonly<Record<Key, number | null>>;

/** What a director reports of one month. Its members are those sent and kept. */
export interface MonthlyReportContent {
  readonly modele: 'RM-1';
  readonly identification: Texts<(typeof identificationKeys)[number]>;
  readonly effectifs: {
    /** Whether the school has kindergarten levels. */
    readonly maternelle: boolean;
    /** One for each level, in school order. */
    readonly lignes: readonly LevelLine[];
    /** Why counts differ from those of the class lists. */
    readonly justification: string;
    readonly calcule_le: string;
  };
  readonly personnel: { readonly lignes: readonly StaffLine[]; readonly mouvements: string };
  readonly classes: readonly ClassLine[];
  readonly ecole: Texts<(typeof schoolTexts)[number]> &
    Answers<(typeof schoolAnswers)[number]> &
    Counts<(typeof schoolCounts)[number]>;
  readonly fonctionnement: Texts<(typeof activityTexts)[number]> &
    Answers<(typeof activityAnswers)[number]> &
    Counts<(typeof activityCounts)[number]>;
  readonly besoins: Readonly<Record<NeedCategory, readonly NeedLine[]>>;
  readonly conclusion: Texts<(typeof conclusionKeys)[number]>;
  /** Reserved for the inspectorate: never filled here. */
  readonly observations_iepp: string;
  /** With which the content was last brought in line. */
  readonly listes?: SchoolLists | undefined;
  /** What the content was begun from, as that stood last: what differs from it was written by the director. */
  readonly propose?: MonthlyReportContent | undefined;
}

/** What the attached classes and the sheets of the staff say on one day. */
export interface SchoolLists {
  readonly calcule_le: string;
  /** Who directs the school; what was kept before this was told is taken as it stands. */
  readonly directeur?: string;
  /** As the director tells it. */
  readonly classes_declarees: number | null;
  readonly niveaux: readonly ({ readonly niveau: string } & Counts<ComputedCount>)[];
  readonly personnel: readonly StaffLine[];
  readonly classes: readonly ClassLine[];
  /** The `ref` of those persons and classes that are in the lists no more. */
  readonly partis?: readonly string[];
}

export interface LevelLine extends Counts<LevelCount> {
  readonly niveau: Level;
  /** Counted by the backend in the attached classes. */
  readonly calcul: Partial<Counts<ComputedCount>> | null;
}
export const computedCounts = ['garcons', 'filles', 'redoublants'] as const;
export const levelCounts = [...computedCounts, 'abandons'] as const;
export type ComputedCount = (typeof computedCounts)[number];
export type LevelCount = (typeof levelCounts)[number];

export interface StaffLine {
  /** Who it is in the school's lists, where two may bear one name; missing for whoever the director entered. */
  readonly ref?: string;
  readonly nom: string;
  readonly sexe?: string;
  /** `titulaire`, `benevole` or `autre`. */
  readonly statut?: string;
  readonly matricule?: string;
  readonly corps?: string;
  readonly grade?: string;
  readonly cours?: string;
  readonly fonction?: string;
  readonly contact?: string;
}
export interface ClassLine {
  /** Which attached class it is. */
  readonly ref?: string;
  readonly nom: string;
  readonly niveau?: string;
  readonly effectif?: number | null;
  readonly jumelee?: boolean;
  readonly double_vacation?: boolean;
  readonly double_flux?: boolean;
}
export interface NeedLine {
  /** No list tells of needs. */
  readonly ref?: undefined;
  readonly nature: string;
  readonly quantite?: number | null;
  readonly observations?: string;
}
export const needCategories = ['personnel', 'mobilier', 'autres'] as const;
export type NeedCategory = (typeof needCategories)[number];

export const identificationKeys = [
  ...['ministere', 'drena', 'iepp', 'etablissement', 'code_ecole', 'localite'],
  ...['annee_scolaire', 'directeur', 'contact_directeur'],
] as const satisfies readonly string[];
const schoolTexts = ['date_ouverture', 'telephone'] as const;
export const schoolAnswers = ['electricite', 'cloture', 'point_eau', 'espace_jeux'] as const;
const schoolCounts = [
  ...['nb_classes', 'nb_bureaux_direction', 'nb_logements', 'nb_toilettes', 'tables_bancs', 'bureaux_maitres'],
  ...['chaises_visiteurs', 'armoires', 'tableaux'],
] as const satisfies readonly string[];
const activityTexts = [
  ...['cooperative', 'raisons_mi_temps', 'classes_double_vacation', 'remarques', 'evenements'],
  ...['activites_extraordinaires', 'activites_sportives', 'autres_activites'],
] as const satisfies readonly string[];
const activityAnswers = ['gardien', 'cantine'] as const;
const activityCounts = [
  ...['rationnaires', 'repas_servis', 'jours_fonctionnement', 'classes_autorisees', 'classes_fonctionnement'],
  ...['plein_temps', 'mi_temps', 'double_vacation'],
] as const satisfies readonly string[];
const conclusionKeys = ['bilan', 'difficultes', 'mesures', 'suggestions', 'lieu', 'date_signature'] as const;

/** A whole content from whatever was kept or received; what has no place in it is left out. */
export function normalizeReportContent(given: unknown): MonthlyReportContent {
  const content = mapIn(given);
  const [levels, staff, school, activities, needs] = [
    ...['effectifs', 'personnel', 'ecole', 'fonctionnement', 'besoins'],
  ].map((part) => mapIn(content[part])) as [JsonMap, JsonMap, JsonMap, JsonMap, JsonMap];
  const maternelle = levels['maternelle'] === true;
  return {
    modele: 'RM-1',
    identification: texts(content['identification'], identificationKeys),
    effectifs: {
      maternelle,
      lignes: levelLines(levels['lignes'], maternelle),
      ...texts(levels, ['justification', 'calcule_le']),
    },
    personnel: { lignes: mapItemsOnly<StaffLine>(staff['lignes']), ...texts(staff, ['mouvements']) },
    classes: mapItemsOnly<ClassLine>(content['classes']),
    ecole: {
      ...texts(school, schoolTexts),
      ...answers(school, schoolAnswers),
      ...counts(school, schoolCounts),
    },
    fonctionnement: {
      ...texts(activities, activityTexts),
      ...answers(activities, activityAnswers),
      ...counts(activities, activityCounts),
    },
    besoins: record(needCategories, (category) => mapItemsOnly<NeedLine>(needs[category])),
    conclusion: texts(content['conclusion'], conclusionKeys),
    ...texts(content, ['observations_iepp']),
    ...(isJsonMap(content['listes']) && { listes: schoolLists(content['listes']) }),
    ...(isJsonMap(content['propose']) && {
      propose: normalizeReportContent({ ...content['propose'], listes: undefined, propose: undefined }),
    }),
  };
}

const schoolLists = (lists: JsonMap): SchoolLists => ({
  ...texts(lists, ['calcule_le']),
  ...(lists['directeur'] !== undefined && texts(lists, ['directeur'])),
  ...counts(lists, ['classes_declarees']),
  niveaux: mapItemsOnly(lists['niveaux']),
  personnel: mapItemsOnly(lists['personnel']),
  classes: mapItemsOnly(lists['classes']),
  ...(lists['partis'] !== undefined && { partis: textsIn(lists['partis']) }),
});

export function levelLines(stored: unknown, maternelle: boolean): LevelLine[] {
  const known = new Map(mapItemsOnly<JsonMap>(stored).map((line) => [textFrom(line['niveau']), line]));
  const empty = { garcons: null, filles: null, redoublants: null, abandons: null, calcul: null };
  return [...(maternelle ? kindergartenLevels : []), ...primaryLevels].map((niveau) => ({
    ...empty,
    ...known.get(niveau),
    niveau,
  }));
}

export type IdentityDefaults = Partial<MonthlyReportContent['identification']>;
const ministry = "Ministère de l'Éducation Nationale, de l'Alphabétisation et de l'Enseignement Technique";

/** An empty report, with what is known of the school. */
export const defaultReportContent = (month: YearMonth, identity: IdentityDefaults): MonthlyReportContent =>
  normalizeReportContent({
    identification: {
      ...identity,
      ministere: identity.ministere ?? ministry,
      annee_scolaire: schoolYearOfMonth(month),
    },
  });

/** Whether two reports say the same, apart from what the backend computes itself. */
export const sameReport = (one: unknown, other: unknown): boolean => writtenIn(one) === writtenIn(other);
const writtenIn = (content: unknown): string => {
  const { effectifs, ...rest } = normalizeReportContent(content);
  const lignes = effectifs.lignes.map((line) => ({ ...line, calcul: null }));
  // whoever kept it may have put the members in another order
  return JSON.stringify(
    { ...rest, listes: undefined, propose: undefined, effectifs: { ...effectifs, lignes, calcule_le: '' } },
    (_, value: unknown) =>
      isJsonMap(value) ? Object.fromEntries(Object.entries(value).toSorted(([a], [b]) => (a < b ? -1 : 1))) : value,
  );
};

export const mapItemsOnly = <Item = JsonMap>(list: unknown): Item[] =>
  Array.isArray(list) ? (list.filter(isJsonMap) as Item[]) : [];

/** A stored value as text; nothing gives an empty one. */
export const textFrom = (value: unknown): string =>
  typeof value === 'string' ? value : value === undefined || value === null ? '' : JSON.stringify(value);

const record = <Key extends string, Value>(keys: readonly Key[], valueOf: (key: Key) => Value) =>
  Object.fromEntries(keys.map((key) => [key, valueOf(key)])) as Record<Key, Value>;
const texts = <Key extends string>(from: unknown, keys: readonly Key[]) =>
  record(keys, (key) => textFrom(mapIn(from)[key]));
const answers = <Key extends string>(from: JsonMap, keys: readonly Key[]) =>
  record(keys, (key) => (typeof from[key] === 'boolean' ? from[key] : null));
const counts = <Key extends string>(from: JsonMap, keys: readonly Key[]) =>
  record(keys, (key) => (isCount(from[key]) ? from[key] : null));
export const isCount = (value: unknown): value is number => Number.isInteger(value);
