/*
 * Reads the loose JSON of the guide into typed sheets, and finds the texts that belong to an
 * activity. `activitySheetOf` looks a sheet up by the activity's id, then `readSheet` passes its
 * sections, steps and pairs to the small readers below. A text member of the wrong type is not
 * reported but replaced by a default, so the page and the PDF can count on complete objects.
 */
import { isJsonMap, listIn, mapsIn, type JsonMap } from '../../../data/json';
import type { Activity, ActivityVersion, PnapasGuide } from '../guides/guide';
import { isCpSupport, type ModuleContext } from '../module/moduleContext';

/** An activity written out for the class: shown on its page and printed. */
export interface PrintableActivity {
  readonly title: string;
  /** The version of the guide's text that it was written from. */
  readonly version: string | undefined;
  readonly header: readonly (readonly [label: string, value: string])[];
  readonly sections: readonly ActivitySection[];
}
export interface ActivitySection {
  readonly title: string;
  readonly text: string | undefined;
  readonly bullets: readonly string[];
  readonly blocks: readonly { readonly subtitle: string | undefined; readonly steps: readonly ActivityStep[] }[];
  readonly columns: readonly [string, string];
  readonly rows: readonly (readonly [string, string])[];
}
export interface ActivityStep {
  readonly text: string;
  readonly bullets: readonly string[];
}

/** Nothing for an activity that has none: it can't be printed. */
export function activitySheetOf(
  { printableActivities }: Pick<PnapasGuide, 'printableActivities'>,
  activityId: string,
): PrintableActivity | undefined {
  const { activites } = printableActivities;
  // A missing map, an unknown id and an entry that is not a map all end in undefined.
  const sheet = isJsonMap(activites) ? activites[activityId] : undefined;
  return isJsonMap(sheet) ? readSheet(sheet) : undefined;
}

/** The texts of the guide for an activity. */
export function activityVersions(
  context: ModuleContext,
  discipline: string,
  activity: Activity,
): readonly (ActivityVersion | Activity)[] {
  const { lecture, soutien } = context.guide;
  // In CP support each version names its activity; in reading it is the activity that lists its
  // versions.
  if (isCpSupport(context)) return soutien.versions.filter(({ activite_id }) => activite_id === activity.id);
  // Outside reading, the activity carries its own text and is its only version.
  if (discipline !== 'lecture') return [activity];
  // Keeps the order of `versions_ids`. An id without a version gives an empty list, which
  // `flatMap` drops.
  return activity.versions_ids.flatMap((id) => lecture.versions.find((version) => version.id === id) ?? []);
}

const readSheet = ({ intitule, version, entete, sections }: JsonMap): PrintableActivity => ({
  title: textOr(intitule, ''),
  version: textOr(version, undefined),
  header: listIn(entete).map(readPair),
  sections: mapsIn(sections).map(parseSection),
});

function parseSection({ titre, texte, puces, blocs, tableau, colonnes }: JsonMap): ActivitySection {
  // Only exactly two titles are used. One or three give the default pair, whereas rows are cut or
  // filled up.
  const columns = listIn(colonnes).map(String);
  return {
    title: textOr(titre, ''),
    text: textOr(texte, undefined),
    bullets: listIn(puces).map(String),
    blocks: listIn(blocs)
      .filter(isJsonMap)
      .map(({ intertitre, etapes }) => ({
        subtitle: textOr(intertitre, undefined),
        steps: listIn(etapes).map(parseStep),
      })),
    columns: columns.length === 2 ? (columns as [string, string]) : ['Groupe', "Ce que l'on fait"],
    rows: listIn(tableau).map(readPair),
  };
}

const parseStep = (step: unknown): ActivityStep =>
  isJsonMap(step)
    ? { text: textOr(step['texte'], ''), bullets: listIn(step['puces']).map(String) }
    : { text: String(step), bullets: [] };

/**
 * `['seul']` gets an empty second cell, and `['x', 'y', 'z']` loses its `z`.
 */
function readPair(pair: unknown): readonly [string, string] {
  const [first = '', second = ''] = listIn(pair).map(String);
  return [first, second];
}
/**
 * Nothing is converted: a title given as the number 3 yields the default, whereas a bullet 3
 * becomes `3`.
 */
const textOr = <T>(value: unknown, otherwise: T): string | T => (typeof value === 'string' ? value : otherwise);
