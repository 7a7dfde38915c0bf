import { saveMark } from '../../src/data/client/markEdits';
import type { Figure } from '../figure';
import { fillWithPupils, pupilId, saveMarks, school, startServices, year } from '../filledPhone';

const edits = 30;

export default {
  title: 'a mark typed and safely stored',
  limit: 50,
  async measure({ slowDown }) {
    const { app, store } = await startServices();
    await fillWithPupils(store);
    for (let schoolClass = 0; schoolClass < 10; schoolClass++)
      await saveMarks(store, schoolClass, ['Composition 1', 'Composition 2', 'Composition 3']);
    await slowDown();
    const start = performance.now();
    for (let pupil = 0; pupil < edits; pupil++)
      await saveMark(app.api, {
        school_id: school,
        classroom_id: 'CLS-0',
        student_id: pupilId(0, pupil),
        annee_scolaire: year,
        niveau: 'CM2',
        type_evaluation: 'Composition 1',
        discipline: 'Dictee',
        note_obtenue: 12,
        bareme: 20,
      });
    return (performance.now() - start) / edits;
  },
} satisfies Figure;
