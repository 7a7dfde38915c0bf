import type { App } from '../../../app';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { eraseMark, restoreMark, saveMark } from '../../../data/client/markEdits';
import type { EnteredMark } from '../../../data/mainStore/markEdits';

/** Stores a mark. Where it replaces another one (`seen`), which is told, with « Annuler »; `restored` as below. */
export async function saveAndTell(app: App, mark: EnteredMark, pupil: string, restored: () => void): Promise<void> {
  const { discipline, note_obtenue, seen } = mark;
  await saveMark(app.api, mark);
  if (seen === undefined || seen === note_obtenue) return;
  const told = `Note changée : ${frenchNumber(note_obtenue)} au lieu de ${frenchNumber(seen)}`;
  const before = { ...mark, note_obtenue: seen, seen: note_obtenue };
  tellChange(app, `${told} en ${subjectDisplayName(discipline)} (${pupil}).`, before, restored);
}

/** Erases a mark and tells which one, with « Annuler »; `restored` is called where that was tapped. */
export async function eraseAndTell(app: App, mark: EnteredMark, pupil: string, restored: () => void): Promise<void> {
  const { discipline, note_obtenue, bareme } = mark;
  await eraseMark(app.api, { ...mark, seen: note_obtenue });
  const value = `${frenchNumber(note_obtenue)} / ${frenchNumber(bareme)}`;
  const text = `Note effacée : ${value} en ${subjectDisplayName(discipline)} (${pupil}).`;
  tellChange(app, text, { ...mark, seen: undefined }, restored);
}

const tellChange = (app: App, text: string, before: EnteredMark, restored: () => void) =>
  app.navigator.showTimedMessage(text, {
    label: 'Annuler',
    run: async () => {
      await restoreMark(app.api, before);
      restored();
    },
  });
