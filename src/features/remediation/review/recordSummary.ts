/*
 * Turns the content of a module record into one line of text, so that two versions can be
 * compared. recordSummary picks a function by the kind of record, gets a list of parts from it,
 * and joins those that are not empty with a middle dot. Contents are read through checking helpers
 * such as textOf and numberIn, because a record may come from another device.
 */
import { formatFullDate } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { valueAt } from '../../../core/valueAt';
import { isJsonMap, mapIn, numberIn, textOf, type JsonMap } from '../../../data/json';
import { normaliseClockText } from '../../timetable';
import { aserRemarks, aserResult, observedRemarks, observedResult } from '../evaluations/resultTexts';
import type { PnapasGuide } from '../guides/guide';
import type { RecordKind } from '../module/contents';
import { disciplineLabel } from '../module/paths';
import { slotStatusLabel } from '../records/sessions';

/** What other records and the guide tell of the one that is shown. */
export interface Surroundings {
  /** Only where a result is among them: a slow phone reads it for a second. */
  readonly guide: PnapasGuide | undefined;
  readonly groupNames: ReadonlyMap<string, string>;
}

/** What a record says, for a teacher who compares two versions of it. */
export function recordSummary(kind: string, donnees: JsonMap | undefined, known: Surroundings): string {
  // Absent content and content that yields no text are told apart: the first is 'contenu
  // indisponible', the second 'sans contenu'.
  if (!donnees) return 'contenu indisponible';
  // Kinds without an entry in summaries, such as observation_progression, fall back to their text
  // and date.
  const parts = valueAt(summaries, kind)?.(donnees, known) ?? [textOf(donnees['texte']), day(donnees['date'])];
  return parts.filter(Boolean).join(' · ') || 'sans contenu';
}

type Parts = readonly (string | number | undefined)[];
const day = (value: unknown) => formatFullDate(textOf(value) ?? '');
/**
 * Empty text, undefined and 0 are returned as they are, without the label, and the filter then
 * drops them.
 */
const labelled = (label: string, text: string | number | undefined) => text && `${label} ${text}`;

/**
 * The order of the parts is the order in which the teacher reads them. For organisation_pnapas
 * only what follows the last hyphen is shown: 'A-2' would read '2'.
 */
const summaries: Partial<Record<RecordKind, (donnees: JsonMap, known: Surroundings) => Parts>> = {
  config_classe: ({ date_debut, date_rentree, organisation_pnapas, plans_session }) => [
    labelled('début le', day(date_debut)),
    labelled('rentrée le', day(date_rentree)),
    ...Object.entries(mapIn(organisation_pnapas)).map(
      ([discipline, group]) => `${disciplineLabel(discipline)} : groupe de niveau ${String(group).split('-').at(-1)}`,
    ),
    isJsonMap(plans_session) ? `${counted(Object.keys(plans_session).length, 'semaine')} aux objectifs modifiés` : '',
  ],
  evaluation_aser: (donnees, { guide }) => [
    guide && aserResult(guide, donnees),
    ...aserRemarks(donnees),
    day(donnees['date']),
  ],
  observation_cp: (donnees, { guide }) => [
    guide && observedResult(guide, donnees),
    ...observedRemarks(donnees),
    day(donnees['date']),
  ],
  groupe: ({ nom }) => [textOf(nom)],
  // A null group and one that groupNames does not know both read 'Sans groupe'.
  affectation: ({ groupe_id, motif, date }, { groupNames }) => [
    groupNames.get(textOf(groupe_id) ?? '') ?? 'Sans groupe',
    textOf(motif),
    day(date),
  ],
  seance: ({ date, debut, discipline, source, statut, semaine_scolaire }) => [
    day(date),
    normaliseClockText(textOf(debut) ?? ''),
    disciplineLabel(textOf(discipline) ?? ''),
    labelled('séance', numberIn(mapIn(source)['ordre'])),
    slotStatusLabel(textOf(statut)),
    labelled('semaine scolaire', numberIn(semaine_scolaire)),
  ],
  fiche: ({ titre, modifications }) => [
    textOf(titre),
    ...Object.values(mapIn(mapIn(modifications)['cellules'])).map((text) => textOf(text)),
  ],
  bilan: ({ periode }) => [textOf(periode)],
};
