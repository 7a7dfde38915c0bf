import { RuleError } from '../../../core/errors';
import type { Day } from '../../../core/clock';
import { textOf } from '../../../data/json';
import { aserLevelsOf, diagnosticStates, findAserLevel, findCpAcquisition, protocolsOf } from '../guides/lookups';
import { evaluationPhases, type ModuleRecord } from '../module/contents';
import {
  createRecord,
  isCpSupport,
  listRecords,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { byPupil, heldResults, inHistoryOrder, ofDiscipline } from '../records/history';

export type EvaluationRecord = ModuleRecord<'evaluation_aser'>;
export type ObservationRecord = ModuleRecord<'observation_cp'>;

interface OfPupil {
  readonly pupilId: string;
  readonly today: Day;
  /** The record that this one corrects. */
  readonly replaces: string | undefined;
}
export interface AserEntry {
  readonly discipline: string;
  /** None in a correction: the pupil was not tested after all. */
  readonly levelId: string | undefined;
  readonly protocolId: string | undefined;
  readonly phase: string;
  /** The criteria of the test did not decide by themselves. */
  readonly disputed: boolean;
  readonly observation: string | null;
}

/**
 * A correction says what was true on the day that it corrects: made today, it must not outdo a later result. All else comes
 * after what the pupil has already, whatever the phone's date is.
 */
export async function dayOfResult(
  context: ModuleEditing,
  type: 'evaluation_aser' | 'observation_cp' | 'observation_progression',
  { pupilId, today, replaces }: OfPupil,
): Promise<Day> {
  const corrected = replaces === undefined ? undefined : await context.records.getRecord(replaces);
  const before = corrected ? [] : await listRecords(context, type, pupilId);
  return (
    textOf(corrected?.donnees['date']) ||
    before.reduce((last, { donnees: { date = '' } }) => (date > last ? date : last), today)
  );
}
const isPhase = (phase: string): phase is keyof typeof evaluationPhases => Object.hasOwn(evaluationPhases, phase);

/** The level on which the teacher has placed a pupil of CE1 to CM2, after a test done in class. */
export async function recordAserEvaluation(
  context: ModuleEditing,
  about: OfPupil,
  { discipline, levelId, protocolId, phase, disputed, observation }: AserEntry,
): Promise<EvaluationRecord> {
  const { guide } = context;
  const { pupilId, replaces } = about;
  if (isCpSupport(context))
    throw new RuleError('Les niveaux ASER concernent le CE1 au CM2 : pas de niveau ASER au CP.');
  const takenBack = levelId === undefined && replaces !== undefined;
  if (!takenBack && !aserLevelsOf(guide, discipline).some(({ id }) => id === levelId))
    throw new RuleError('niveau ASER inconnu pour cette discipline');
  if (protocolId === undefined || !protocolsOf(guide, discipline).some(({ id }) => id === protocolId))
    throw new RuleError('protocole inconnu pour cette discipline');
  if (!isPhase(phase)) throw new RuleError('phase inconnue');
  return createRecord(context, {
    ...{ type: 'evaluation_aser', pupilId, replaces },
    donnees: {
      ...{ discipline, protocole_id: protocolId, phase, observation },
      ...(levelId !== undefined && { niveau_id: levelId }),
      date: await dayOfResult(context, 'evaluation_aser', about),
      ...{ cas_litigieux: disputed, resultats_bruts: null, decision: 'enseignant' },
    },
  });
}

export interface CpEntry {
  readonly acquisitionId: string;
  readonly state: string;
  /** Nothing where it was not counted. */
  readonly proposed: number | undefined;
  readonly succeeded: number | undefined;
  readonly help: string | null;
}

/** What a pupil of CP1 or CP2 was seen to master, or not yet. */
export async function recordCpObservation(
  context: ModuleEditing,
  about: OfPupil,
  { acquisitionId, state, proposed, succeeded, help }: CpEntry,
): Promise<ObservationRecord> {
  const { guide, level } = context;
  const { pupilId, replaces } = about;
  if (!isCpSupport(context)) throw new RuleError('diagnostic CP reserve au CP1 et au CP2');
  const acquisition = findCpAcquisition(guide, acquisitionId);
  if (!acquisition?.niveaux.includes(level)) throw new RuleError('acquisition inconnue pour ce niveau');
  if (!diagnosticStates(guide).some(({ code }) => code === state)) throw new RuleError('etat inconnu');
  if ((proposed ?? 0) < 0 || (succeeded ?? 0) < 0) throw new RuleError('nombres negatifs impossibles');
  if (succeeded !== undefined && (proposed === undefined || proposed < succeeded))
    throw new RuleError("Indiquez combien d'éléments ont été proposés : au moins autant que d'éléments réussis.");
  return createRecord(context, {
    ...{ type: 'observation_cp', pupilId, replaces },
    donnees: {
      ...{ discipline: acquisition.discipline, acquisition_id: acquisitionId, etat: state },
      date: await dayOfResult(context, 'observation_cp', about),
      ...{ elements_proposes: proposed ?? null, elements_reussis: succeeded ?? null, aide: help },
      ...{ commentaire: null, activite_version_id: null, decision: 'enseignant' },
    },
  });
}

/** The evaluations that hold, in their order, without those that a correction took back. */
export const heldEvaluations = (records: readonly EvaluationRecord[]): readonly EvaluationRecord[] =>
  heldResults(records).filter(({ donnees }) => donnees.niveau_id !== undefined);

/** Of the same day and moment: what is entered again corrects it, or a slip would count as progress, or a fall. */
export const resultOfDay = async (
  context: ModuleContext,
  { pupilId, today }: Pick<OfPupil, 'pupilId' | 'today'>,
  { discipline, phase }: Pick<AserEntry, 'discipline' | 'phase'>,
): Promise<EvaluationRecord | undefined> =>
  heldEvaluations(ofDiscipline(await listRecords(context, 'evaluation_aser', pupilId), discipline)).findLast(
    ({ donnees }) => donnees.phase === phase && donnees.date === today,
  );

/** The level of each pupil who was evaluated in the discipline. */
export async function currentAserLevels(
  context: ModuleContext,
  discipline: string,
): Promise<ReadonlyMap<string, string>> {
  const ofPupil = byPupil(ofDiscipline(await listRecords(context, 'evaluation_aser'), discipline));
  return new Map(
    context.pupils.flatMap(({ id }) => {
      const level = heldEvaluations(ofPupil(id)).at(-1)?.donnees.niveau_id;
      return level === undefined ? [] : [[id, level]];
    }),
  );
}

/** The moment at which the class was evaluated last, and the protocol that it followed then in this discipline. */
export async function lastChoices(
  context: ModuleContext,
  discipline: string,
): Promise<Pick<EvaluationRecord['donnees'], 'phase' | 'protocole_id'>> {
  const held = heldEvaluations(await listRecords(context, 'evaluation_aser'));
  const phase = held.at(-1)?.donnees.phase;
  const protocole_id = ofDiscipline(held, discipline).at(-1)?.donnees.protocole_id;
  return { ...(phase && { phase }), ...(protocole_id && { protocole_id }) };
}

/** The acquisition that was observed last in the class; a correction stands where the one stood that it corrects. */
export const lastAcquisition = async (context: ModuleContext, discipline: string): Promise<string | undefined> =>
  heldResults(ofDiscipline(await listRecords(context, 'observation_cp'), discipline)).at(-1)?.donnees.acquisition_id;

/**
 * By acquisition, in the order in which they were first observed: the state that was observed last. « Non observé » says
 * nothing, and as a correction it takes an observation back.
 */
export function acquisitionStates(records: readonly ObservationRecord[]): ReadonlyMap<string, string> {
  const observed = heldResults(records).filter(({ donnees }) => donnees.etat !== 'non_observe');
  return new Map(observed.map(({ donnees: { acquisition_id = '', etat = '' } }) => [acquisition_id, etat]));
}

/** What each pupil of CP has acquired in the discipline. */
export async function currentAcquisitionStates(
  context: ModuleContext,
  discipline: string,
): Promise<(pupilId: string) => ReadonlyMap<string, string>> {
  const ofPupil = byPupil(ofDiscipline(await listRecords(context, 'observation_cp'), discipline));
  return (pupilId) => acquisitionStates(ofPupil(pupilId));
}

/** Every evaluation or observation of a pupil in the discipline, also those that were corrected. */
export async function pupilHistory(
  context: ModuleContext,
  pupilId: string,
  discipline: string,
): Promise<readonly (EvaluationRecord | ObservationRecord)[]> {
  return isCpSupport(context)
    ? ofDiscipline(await listRecords(context, 'observation_cp', pupilId), discipline)
    : inHistoryOrder(ofDiscipline(await listRecords(context, 'evaluation_aser', pupilId), discipline));
}

/** As the guide names it, and by its identifier where the guide no longer has it. */
export const aserLevelName = ({ guide }: Pick<ModuleContext, 'guide'>, id: string | undefined, none: string): string =>
  id === undefined ? none : (findAserLevel(guide, id)?.nom ?? id);
export const stateLabel = ({ guide }: Pick<ModuleContext, 'guide'>, state: string): string =>
  diagnosticStates(guide).find(({ code }) => code === state)?.libelle ?? state;
