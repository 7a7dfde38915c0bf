/*
 * Answers two questions about a class from the main store: what to note about the number of its
 * marks, and under which keys it holds appreciations.
 */
import type { ClassWork } from '../../classWork';
import { counted } from '../../core/numbers';
import { countMarks, readClassMarks } from '../../data/mainStore/reading';

export const marksOfClass: ClassWork = {
  async noted(app, { record, schoolYear }) {
    const store = await app.api.getMainStore();
    const marks = store && (await countMarks(store, record.classroom_id, schoolYear));
    // An undefined store ends here, whereas a count of 0 goes on and gives no note.
    if (marks === undefined) return 'notes non chargées';
    return marks > 0 ? counted(marks, 'note') : undefined;
  },
  /** Marks come together where they don't differ; an appreciation stays its pupil's. */
  async bound(app, { schoolId, schoolYear, record }) {
    const store = await app.api.getMainStore();
    return store
      ? Object.keys((await readClassMarks(store, record.classroom_id, schoolId, schoolYear)).appreciations)
      : [];
  },
};
