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
  testId?: string;
}

/** « Annuler », and what the dialog is for. */
export const DialogButtons = ({ answer, onTap, ...button }: DialogButtonsProps) => (
  <>
    <AnswerButton label="Annuler" />
    {answer === undefined ? (
      <TextButton look="filled" {...button} onTap={onTap} />
    ) : (
      <AnswerButton look="filled" {...button} answer={answer} />
    )}
  </>
);
