/*
 * Tells the teacher that a pupil's contact was replaced and offers to put the old one back. The
 * undo works on what the classes hold when it is tapped, not on what was known when the message
 * appeared.
 */
import type { App } from '../../../app';
import { updatePupil, type PupilPlace } from '../../../data/client/pupilEdits';
import type { PupilRecord } from '../../../data/records';
import { classHub } from '../../schools';
import { fieldText } from '../pupilRecord';

/** A parent's number is seldom written anywhere else: where another text takes its place, « Annuler » brings it back. */
export function tellReplacedNumber(app: App, place: PupilPlace, before: PupilRecord, now: string): void {
  const number = fieldText(before.contacts);
  // Without an earlier number there is nothing to bring back.
  if (!number || number === now) return;
  app.navigator.showTimedMessage(`Contact : ${now || 'vide'}, au lieu de ${number}.`, {
    label: 'Annuler',
    undone: `Contact : ${number}.`,
    run: async () => {
      const { entries } = await app.service(classHub).classes();
      // All classes are searched, so the pupil is found whichever one holds the record now.
      const pupils = entries.flatMap(({ record }) => record.eleves);
      const pupil = pupils.find(({ student_id }) => student_id === before.student_id);
      if (fieldText(pupil?.contacts) !== now) return; // corrected since
      await updatePupil(app.api, place, before.student_id, { contacts: number });
      // Makes the class data follow the number just put back.
      await app.service(classHub).reread();
    },
  });
}
