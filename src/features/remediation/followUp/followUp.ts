/*
 * Gathers what is shown of one pupil's progress in a discipline, and stores the observations that
 * the teacher writes. Loading reads summaries, history and observations, then brings them into one
 * common shape of id, text and detail, so that the page can show them alike. Saving adds a record
 * that may replace an earlier one. The two sides share a convention: an observation with an empty
 * text counts as withdrawn, and loading leaves it out.
 */
import type { Day } from '../../../core/clock';
import {
  acquisitionStates,
  aserLevelName,
  dayOfResult,
  pupilHistory,
  stateLabel,
  type EvaluationRecord,
  type ObservationRecord,
} from '../evaluations/evaluations';
import { followUpSummaries } from '../evaluations/summaries';
import { findCpAcquisition } from '../guides/lookups';
import type { ModuleRecord } from '../module/contents';
import {
  createRecord,
  isCpSupport,
  listRecords,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { heldResults, ofDiscipline } from '../records/history';
import { formatIsoDateShort } from '../sessions/sheetTexts';

export interface FollowUpEntry {
  /**
   * The id of a record, save for the acquisitions in CP, where it is the acquisition's own id.
   * Such an id must not be passed as `replaces`.
   */
  readonly id: string;
  readonly text: string;
  readonly detail: string;
}
/** What is known of one pupil's progress in a discipline. */
export interface PupilFollowUp {
  readonly summary: string;
  /** In CP the acquisitions with their last state; else every evaluation, the oldest first. */
  readonly results: readonly FollowUpEntry[];
  /** What the teacher has noted, the newest first. */
  readonly observations: readonly FollowUpEntry[];
}

export async function loadPupilFollowUp(
  context: ModuleContext,
  discipline: string,
  pupilId: string,
): Promise<PupilFollowUp> {
  // None of these reads needs another's result, so they run together. If one fails, the whole load
  // fails.
  const [summaries, history, observations] = await Promise.all([
    followUpSummaries(context, discipline),
    pupilHistory(context, pupilId, discipline),
    listRecords(context, 'observation_progression', pupilId),
  ]);
  // isCpSupport decides which kind of record the history is taken to hold, so the casts must stay
  // in line with what pupilHistory returns. For the observations, heldResults runs before the
  // empty texts are filtered out, so that it still sees the withdrawals that replace others.
  return {
    summary: summaries.get(pupilId) ?? '',
    results: isCpSupport(context)
      ? acquired(context, discipline, history as readonly ObservationRecord[])
      : (history as readonly EvaluationRecord[]).map(({ id, remplace_id, donnees: { niveau_id, date } }) => ({
          id,
          text: aserLevelName(context, niveau_id, 'non évalué'),
          detail: `${formatIsoDateShort(date)}${remplace_id === null ? '' : ' · correction'}`,
        })),
    observations: heldResults(ofDiscipline(observations, discipline))
      .filter(({ donnees }) => donnees.texte) // one that was withdrawn
      .map(({ id, donnees: { texte = '', date } }) => ({ id, text: texte, detail: formatIsoDateShort(date) }))
      .toReversed(),
  };
}

const acquired = (
  context: ModuleContext,
  discipline: string,
  records: readonly ObservationRecord[],
): readonly FollowUpEntry[] =>
  [...acquisitionStates(records)].flatMap(([id, state]) => {
    // An empty array drops the entry from the flatMap. This covers an acquisition of another
    // discipline and also an id that the guide does not know, since undefined differs from the
    // discipline.
    const acquisition = findCpAcquisition(context.guide, id);
    if (acquisition?.discipline !== discipline) return [];
    return [{ id, text: acquisition.libelle, detail: stateLabel(context, state) }];
  });

export interface NewProgressObservation {
  readonly discipline: string;
  readonly pupilId: string;
  /** Nothing in a correction that withdraws the observation. */
  readonly text: string;
  readonly today: Day;
  /** The observation that this one corrects. */
  readonly replaces?: string | undefined;
}
export async function saveProgressObservation(
  context: ModuleEditing,
  { discipline, pupilId, text, today, replaces }: NewProgressObservation,
): Promise<ModuleRecord<'observation_progression'>> {
  // The text is stored as given, also when empty. The date is not simply `today`: dayOfResult gets
  // the replaced id as well and settles it before the record is created.
  return createRecord(context, {
    ...{ type: 'observation_progression', pupilId, replaces },
    donnees: {
      ...{ discipline, texte: text, seance_id: null },
      date: await dayOfResult(context, 'observation_progression', { pupilId, today, replaces }),
    },
  });
}
