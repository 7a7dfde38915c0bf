/*
 * Shows a titled text in a dialog with a single button; the caller does not wait for its closing.
 */
import { AnswerButton } from '../../ui/AnswerButton';
import { Dialog } from '../../ui/Dialog';
import type { Navigator } from '../../ui/navigator';

export const explain = (navigator: Navigator, title: string, text: string): void =>
  void navigator.show(<Dialog title={title} text={text} actions={<AnswerButton label="Compris" look="filled" />} />);
