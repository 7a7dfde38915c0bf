import type { JsonMap } from '../../../data/json';
import type { NewRecord } from '../../../data/moduleRecords/recordEdits';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { KindergartenHome } from '../home/KindergartenHome';
import { validateObservation, type Observation } from './observation';

export interface ObservedPupil {
  readonly pupilId: string;
  readonly observation: Observation;
  /** The observation that this one corrects. */
  readonly corrected?: StoredRecord | undefined;
}

/**
 * Stores all of them, or none: a refusal is thrown, and nothing has to be typed or told apart again. What is answered
 * takes them back.
 */
export async function keepObservations(
  home: KindergartenHome,
  observed: readonly ObservedPupil[],
): Promise<() => Promise<void>> {
  const { store, current } = home.state.value;
  if (!store || !current) throw new Error('no class to observe');
  for (const { observation } of observed) validateObservation({ ...observation });
  const write = (made: readonly NewRecord[]) =>
    store.edit(async (records) => {
      const corrections = made.filter(({ remplace_id }) => remplace_id);
      const first = made.filter(({ remplace_id }) => !remplace_id);
      const ids: string[] = [];
      // A correction of what was never taken by the backend stands in its place, under its identifier.
      for (const correction of corrections) ids.push((await records.createRecord(correction)).id);
      await records.createRecords(first);
      return [...corrections.map((one, index) => ({ ...one, id: ids[index]! })), ...first];
    });
  const kept = await write(
    observed.map(({ pupilId, observation, corrected }) => ({
      id: store.newId(),
      type: 'observation',
      school_id: current.schoolId,
      classroom_id: current.record.classroom_id,
      student_id: pupilId,
      remplace_id: corrected?.id,
      donnees: { ...observation },
    })),
  );
  const before = new Map(observed.map(({ pupilId, corrected }) => [pupilId, corrected?.donnees]));
  const withdrawn = (donnees: JsonMap): JsonMap => ({ ...donnees, appreciation: 'non_observe' });
  return async () => {
    await write(
      kept.map(({ id, ...one }) => ({
        ...one,
        remplace_id: id,
        donnees: before.get(one.student_id!) ?? withdrawn(one.donnees),
      })),
    );
  };
}

/** Shows what was stored, and lets the teacher take it back. */
export async function tellKept(home: KindergartenHome, text: string, takeBack: () => Promise<void>): Promise<void> {
  await home.runBusy(() => home.reloadKindergartenRecords());
  const run = async () => {
    await takeBack();
    await home.reloadKindergartenRecords();
  };
  home.app.navigator.showTimedMessage(text, { label: 'Annuler', run });
}
