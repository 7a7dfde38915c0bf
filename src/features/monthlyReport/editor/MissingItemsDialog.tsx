/*
 * Shows what is still missing from a report as a list in a dialog with a single button.
 */
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import type { Navigator } from '../../../ui/navigator';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './editor.module.css';

export const showMissingItems = (navigator: Navigator, items: readonly string[]): Promise<void> =>
  navigator.show<void>(<MissingItemsDialog items={items} />);

/**
 * The items form one text with a line break between them, so two items give two lines, each with
 * its bullet.
 */
const MissingItemsDialog = ({ items }: { items: readonly string[] }) => (
  <Dialog title="À compléter ou à corriger" actions={<AnswerButton label="Compris" look="filled" />}>
    <p className={css.missing}>{items.map((item) => `• ${frenchSpaces(item)}`).join('\n')}</p>
  </Dialog>
);
