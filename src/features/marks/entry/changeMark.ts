import type { App } from '../../../app';
import { frenchNumber } from '../../../core/numbers';
import { eraseMark, restoreMark, saveMark, withdrawMark } from '../../../data/client/markEdits';
import type { EnteredMark } from '../../../data/mainStore/markEdits';

interface Told {
  /** The pupil or the subject: what the screen does not name already. */
  readonly of: string;
  /** Called where « Annuler » was tapped. */
  readonly restored: () => void;
}

/**
 * Stores a mark. Where it replaces another one (`seen`) that is told, with « Annuler »; so is a mark that nobody `confirmed`:
 * its digit may have been touched in passing.
 */
export async function saveAndTell(app: App, mark: EnteredMark, told: Told & { confirmed: boolean }): Promise<void> {
  const { note_obtenue: now, seen: before } = mark;
  await saveMark(app.api, mark);
  if (before === now || (before === undefined && told.confirmed)) return;
  const text =
    before === undefined
      ? `Note enregistrée : ${outOf(mark)}`
      : `Note : ${frenchNumber(now)} au lieu de ${frenchNumber(before)}`;
  tellChange(app, mark, { ...told, text, before, now });
}

/** Erases a mark and tells which one, with « Annuler ». */
export async function eraseAndTell(app: App, mark: EnteredMark, told: Told): Promise<void> {
  const { note_obtenue: before } = mark;
  await eraseMark(app.api, { ...mark, seen: before });
  tellChange(app, mark, { ...told, text: `Note effacée : ${outOf(mark)}`, before, now: undefined });
}

const outOf = ({ note_obtenue, bareme }: EnteredMark) => `${frenchNumber(note_obtenue)} / ${frenchNumber(bareme)}`;

interface Change extends Told {
  readonly text: string;
  readonly before: number | undefined;
  readonly now: number | undefined;
}
const tellChange = (app: App, mark: EnteredMark, { text, of, before, now, restored }: Change): void =>
  app.navigator.showTimedMessage(`${text} (${of}).`, {
    label: 'Annuler',
    undone: before === undefined ? 'Note retirée.' : `Note remise : ${frenchNumber(before)}.`,
    run: async () => {
      if (before === undefined) await withdrawMark(app.api, mark);
      else await restoreMark(app.api, { ...mark, note_obtenue: before, seen: now });
      restored();
    },
  });
