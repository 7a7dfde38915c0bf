import { saveMark } from '../../src/data/client/markEdits';
import type { Figure } from '../figure';
import { pupilId } from '../filledPhone';
import { entered, openMarksEntry, tap, until } from '../marksEntry';

const subjects = { 'Exploitation de texte': 50, 'Eveil au milieu': 50, Dictee: 20, Mathematiques: 50 };

export default {
  title: 'the 600th mark of an evening: next pupil',
  limit: 100,
  async measure({ slowDown }) {
    const app = await openMarksEntry();
    for (const type_evaluation of ['Composition 2', 'Examen blanc 1', 'Examen blanc 2'])
      for (const [discipline, bareme] of Object.entries(subjects))
        for (let pupil = 0; pupil < 50; pupil++)
          await saveMark(app.api, {
            school_id: entered.schoolId,
            classroom_id: entered.classId,
            student_id: pupilId(0, pupil),
            annee_scolaire: entered.schoolYear,
            niveau: 'CM2',
            type_evaluation,
            discipline,
            note_obtenue: 12,
            bareme,
          });
    await slowDown();
    const times: number[] = [];
    for (let pupil = 0; pupil < 15; pupil++) {
      tap('touche_9');
      await new Promise((resolve) => setTimeout(resolve, 500));
      const line = document.querySelector('[aria-current]');
      const start = performance.now();
      tap('touche_suivant');
      await until(() => document.querySelector('[aria-current]') !== line);
      times.push(performance.now() - start);
    }
    return times.toSorted((a, b) => a - b)[7]!;
  },
} satisfies Figure;
