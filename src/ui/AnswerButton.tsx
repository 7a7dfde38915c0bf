import { useRoute } from './navigation/useRoute';
import { TextButton } from './TextButton';

interface AnswerButtonProps {
  label: string;
  /** None for « Annuler » and its like. */
  answer?: unknown;
  unavailable?: string | false | undefined;
  look?: 'plain' | 'filled' | 'outlined' | 'danger';
  testId?: string;
}

/** Closes the dialog, sheet or page that it stands in with its answer. */
export function AnswerButton({ answer, ...button }: AnswerButtonProps) {
  const { close, cancel } = useRoute();
  return <TextButton {...button} onTap={() => (answer === undefined ? cancel() : close(answer))} />;
}
