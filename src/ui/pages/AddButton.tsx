import { Plus } from 'lucide';
import { useTap, type Tap } from '../useTap';
import css from './AddButton.module.css';
import { AppIcon } from '../icons/AppIcon';

interface AddButtonProps {
  /** All that it does. */
  label: string;
  /** What is read on it where there is room. */
  word: string;
  onTap: Tap;
  testId?: string;
}

/** Adds what a main screen lists: stands in its header. */
export const AddButton = ({ label, word, onTap, testId }: AddButtonProps) => (
  <button
    type="button"
    className={css.add}
    aria-label={label}
    title={label}
    onClick={useTap(onTap)}
    data-testid={testId}
  >
    <AppIcon icon={Plus} size={22} />
    <span className={css.word}>{word}</span>
  </button>
);
