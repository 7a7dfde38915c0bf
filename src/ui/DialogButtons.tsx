import { AnswerButton } from './AnswerButton';
import { TextButton } from './TextButton';
import type { Tap } from './useTap';

interface DialogButtonsProps {
  label: string;
  /** What the dialog ends with; or `onTap`, which decides it. */
  answer?: unknown;
  onTap?: Tap | undefined;
  /** What is missing for it, said when it is tapped. */
  unavailable?: string | false | undefined;
  /** It gives up, deletes or replaces something: the strong answer is then the one that keeps it. */
  danger?: boolean | undefined;
  /** What leaves everything as it is. */
  no?: string;
  testId?: string;
}

/** « Annuler », and what the dialog is for. Whoever hardly reads takes the strong answer, at the end of the line. */
export function DialogButtons({ answer, onTap, danger, no = 'Annuler', ...button }: DialogButtonsProps) {
  const look = danger ? 'danger' : 'filled';
  const buttons = [
    <AnswerButton key="no" label={no} look={danger ? 'filled' : 'plain'} />,
    answer === undefined ? (
      <TextButton key="yes" look={look} {...button} onTap={onTap} />
    ) : (
      <AnswerButton key="yes" look={look} {...button} answer={answer} />
    ),
  ];
  return danger ? buttons.toReversed() : buttons;
}
