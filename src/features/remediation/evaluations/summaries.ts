/*
 * Sums up stored results per pupil and per class. The line builders read the discipline's records
 * once and return a function from pupil id to text, so asking for another pupil costs no further
 * read. ASER and CP classes follow separate branches, one based on levels that still hold, the
 * other on the last state of each acquisition. The class summary counts those same results and
 * adds the sessions by status.
 */
import { counted } from '../../../core/numbers';
import { aserResult } from './resultTexts';
import { aserLevelsOf, diagnosticStates, findAserLevel } from '../guides/lookups';
import { isCpSupport, listRecords, type ModuleContext } from '../module/moduleContext';
import { byPupil, ofDiscipline } from '../records/history';
import { listSessions } from '../records/sessions';
import {
  aserLevelName,
  currentAcquisitionStates,
  currentAserLevels,
  heldEvaluations,
  stateLabel,
  type EvaluationRecord,
} from './evaluations';

/** How far a pupil has come since the first evaluation. */
interface AserProgress {
  /** Corrections included. */
  readonly evaluations: number;
  readonly first: string | undefined;
  readonly current: string | undefined;
  /** In levels; nothing before the second evaluation. */
  readonly progression: number | undefined;
}
function aserProgress({ guide }: ModuleContext, records: readonly EvaluationRecord[]): AserProgress {
  const live = heldEvaluations(records);
  // With one result, first and current are the same record; with none, both are undefined.
  const [first, current] = [live[0], live.at(-1)].map((record) => record?.donnees.niveau_id);
  const [from, to] = [first, current].map((id) => findAserLevel(guide, id)?.ordre);
  // The count includes corrected records, yet it is zero when no result holds. A pupil whose one
  // evaluation was taken back thus reads as not evaluated, in spite of two records.
  return {
    ...{ evaluations: live.length > 0 ? records.length : 0, first, current },
    progression: live.length < 2 || from === undefined || to === undefined ? undefined : to - from,
  };
}

/** What one line says of each pupil's progress in the discipline. */
export async function followUpSummaries(
  context: ModuleContext,
  discipline: string,
): Promise<ReadonlyMap<string, string>> {
  const lineOf = isCpSupport(context) ? await masteredLines(context, discipline) : await aserLines(context, discipline);
  return new Map(context.pupils.map(({ id }) => [id, lineOf(id)]));
}

async function masteredLines(context: ModuleContext, discipline: string) {
  const statesOf = await currentAcquisitionStates(context, discipline);
  return (pupilId: string): string => {
    // One state per acquisition, however often it was observed, so the total counts acquisitions
    // and not observations.
    const states = [...statesOf(pupilId).values()];
    const mastered = states.filter((state) => state === 'maitrise').length;
    return states.length === 0
      ? noObservation
      : `${counted(mastered, 'acquisition maîtrisée')} sur ${counted(states.length, 'observée')}`;
  };
}
const noObservation = 'Aucune observation';

async function aserLines(context: ModuleContext, discipline: string) {
  const ofPupil = byPupil(ofDiscipline(await listRecords(context, 'evaluation_aser'), discipline));
  const name = (level: string | undefined) => aserLevelName(context, level, 'non évalué');
  return (pupilId: string): string => {
    const { evaluations, first, current, progression } = aserProgress(context, ofPupil(pupilId));
    if (evaluations === 0) return 'Non évalué';
    // A negative number brings its own sign; zero and above get a plus, as in `+0` or `+3`.
    const gap = progression === undefined ? '' : ` · écart ${progression < 0 ? '' : '+'}${progression}`;
    return `Début : ${name(first)} · actuel : ${name(current)} · ${counted(evaluations, 'évaluation')}${gap}`;
  };
}

/** What the list of evaluations says below each pupil's name. */
export async function evaluationLines(
  context: ModuleContext,
  discipline: string,
): Promise<(pupilId: string) => string> {
  if (!isCpSupport(context)) {
    const ofPupil = byPupil(ofDiscipline(await listRecords(context, 'evaluation_aser'), discipline));
    return (pupilId) => {
      const last = heldEvaluations(ofPupil(pupilId)).at(-1);
      return last ? aserResult(context.guide, last.donnees) : 'Non évalué'; // a class is tested over several days
    };
  }
  const statesOf = await currentAcquisitionStates(context, discipline);
  // Without observations the joined text is empty, and `||` puts the fixed message in its place.
  return (pupilId) =>
    [...countEach(statesOf(pupilId).values())]
      .map(([state, count]) => `${stateLabel(context, state)} : ${count}`)
      .join(' · ') || noObservation;
}

/** How often each value stands there, in the order of first appearance. */
function countEach(values: Iterable<string>): Map<string, number> {
  // A Map keeps the place of a key's first insertion, so raising a count later does not move it.
  const counts = new Map<string, number>();
  for (const value of values) counts.set(value, (counts.get(value) ?? 0) + 1);
  return counts;
}

/** Where a class stands in a discipline: kept as it is in a report. */
export interface ClassSummary {
  readonly discipline: string;
  /** Pupils by level, or observations by state. */
  readonly repartition: Readonly<Record<string, number>>;
  readonly seances_effectuees: number;
  readonly seances_prevues: number;
  readonly seances_non_realisees: number;
}
export async function classSummary(context: ModuleContext, discipline: string): Promise<ClassSummary> {
  // A session without a status is counted under the empty text, which none of the three figures
  // below reads.
  const sessions = countEach((await listSessions(context, discipline)).map(({ donnees }) => donnees.statut ?? ''));
  // The sorted order carries over into the object, because text keys that do not look like
  // integers keep their insertion order.
  return {
    ...{ discipline, repartition: Object.fromEntries(await distribution(context, discipline)) },
    seances_effectuees: sessions.get('effectuee') ?? 0,
    seances_prevues: sessions.get('prevue') ?? 0,
    seances_non_realisees: sessions.get('non_realisee') ?? 0,
  };
}
async function distribution(context: ModuleContext, discipline: string): Promise<Map<string, number>> {
  const { guide, pupils } = context;
  if (isCpSupport(context)) {
    const statesOf = await currentAcquisitionStates(context, discipline);
    // A pupil counts once for each acquisition observed, so the sum can exceed the number of
    // pupils. In the ASER branch below, each pupil counts exactly once.
    const counts = countEach(pupils.flatMap(({ id }) => [...statesOf(id).values()]));
    return inOrder(
      counts,
      diagnosticStates(guide).map(({ code }) => code),
    );
  }
  const levels = await currentAserLevels(context, discipline);
  const counts = countEach(pupils.map(({ id }) => levels.get(id) ?? notEvaluated));
  return inOrder(
    counts,
    aserLevelsOf(guide, discipline).map(({ id }) => id),
  );
}
/** As the guide has them; what it does not name comes last. */
function inOrder(counts: ReadonlyMap<string, number>, keys: readonly string[]): Map<string, number> {
  // Unknown keys all share the place after the last known one. With three known keys they get
  // place 3, and as the sort is stable they keep their order among themselves.
  const placeOf = (key: string) => (keys.includes(key) ? keys.indexOf(key) : keys.length);
  return new Map([...counts].toSorted(([one], [other]) => placeOf(one) - placeOf(other)));
}
/**
 * Stands among level ids as a key of `repartition`; `distributionKeyLabel` tests for it before it
 * asks the guide, so both places must use the same value.
 */
const notEvaluated = 'non_evalue';

/** What the teacher reads for a key of `repartition`. */
export const distributionKeyLabel = (context: ModuleContext, key: string): string =>
  key === notEvaluated ? 'Non évalués' : (findAserLevel(context.guide, key)?.nom ?? stateLabel(context, key));
