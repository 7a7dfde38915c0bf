import { createPupilLocally } from '../../src/data/mainStore/pupilEdits';
import { createClassLocally, createSchoolLocally } from '../../src/data/mainStore/schoolEdits';
import type { Figure } from '../figure';
import { startServices, year } from '../filledPhone';

export default {
  title: '1,000 queued operations sent',
  limit: 10_000,
  async measure({ slowDown }) {
    const { app, store } = await startServices();
    const school = await createSchoolLocally(store, { nom: 'EPP Bouaké', annee_scolaire: year });
    const schoolClass = await createClassLocally(store, school, { nom: 'CM2 A', niveau: 'CM2', annee_scolaire: year });
    for (let pupil = 0; pupil < 998; pupil++)
      await createPupilLocally(store, school, schoolClass, { nom: 'KOUASSI', prenoms: `Aya ${pupil}` });
    await slowDown();
    const start = performance.now();
    if (!(await app.sync.hasNoUnsyncedChanges(60))) throw new Error('not everything was sent');
    return performance.now() - start;
  },
} satisfies Figure;
