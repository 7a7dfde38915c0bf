import { AnswerButton } from '../AnswerButton';
import { Dialog } from '../Dialog';
import type { Navigator } from '../navigator';

/** What a part of a screen is for. */
export const explain = (navigator: Navigator, title: string, text: string): void =>
  void navigator.show(<Dialog title={title} text={text} actions={<AnswerButton label="Compris" look="filled" />} />);
