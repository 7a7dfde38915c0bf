import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { KindergartenHome } from '../home/KindergartenHome';
import { validateObservation, type Observation } from './observation';

export interface ObservedPupil {
  readonly pupilId: string;
  readonly observation: Observation;
  /** The observation that this one corrects. */
  readonly corrected?: StoredRecord | undefined;
}

/** Stores all of them, or none: a refusal is thrown, and nothing has to be typed or told apart again. */
export async function keepObservations(home: KindergartenHome, observed: readonly ObservedPupil[]): Promise<void> {
  const { store, current } = home.state.value;
  if (!store || !current) throw new Error('no class to observe');
  for (const { observation } of observed) validateObservation({ ...observation });
  const made = observed.map(({ pupilId, observation, corrected }) => ({
    type: 'observation',
    school_id: current.schoolId,
    classroom_id: current.record.classroom_id,
    student_id: pupilId,
    remplace_id: corrected?.id,
    donnees: { ...observation },
  }));
  await store.edit(async (records) => {
    for (const correction of made.filter(({ remplace_id }) => remplace_id)) await records.createRecord(correction);
    await records.createRecords(made.filter(({ remplace_id }) => !remplace_id));
  });
}
