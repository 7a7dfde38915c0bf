/*
 * Erases a stored mark, then shows a timed message from which it can be put back. An erasure that
 * throws ends the function before the message, so nothing is announced that did not happen.
 */
import type { App } from '../../../app';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { eraseMark, restoreMark } from '../../../data/client/markEdits';
import type { EnteredMark } from '../../../data/mainStore/markEdits';

/** Erases a mark and tells which one, with « Annuler »; `restored` is called where that was tapped. */
export async function eraseAndTell(app: App, mark: EnteredMark, pupil: string, restored: () => void): Promise<void> {
  const { discipline, note_obtenue, bareme } = mark;
  // The value to erase is also passed as the one seen.
  await eraseMark(app.api, { ...mark, seen: note_obtenue });
  const value = `${frenchNumber(note_obtenue)} / ${frenchNumber(bareme)}`;
  app.navigator.showTimedMessage(`Note effacée : ${value} en ${subjectDisplayName(discipline)} (${pupil}).`, {
    label: 'Annuler',
    run: async () => {
      await restoreMark(app.api, mark);
      // Comes after the store has the mark again; if restoring throws, the caller is not told of a
      // return.
      restored();
    },
  });
}
