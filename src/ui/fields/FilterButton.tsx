import { Funnel } from 'lucide';
import { AppIcon } from '../icons/AppIcon';
import { useTap, type Tap } from '../useTap';
import css from './FilterButton.module.css';

interface FilterButtonProps {
  label: string;
  /** The list is narrowed. */
  active: boolean;
  /** Nothing while there is nothing to choose from. */
  onTap: Tap | undefined;
  testId?: string;
}

/** Stands beside a `SearchField`. */
export const FilterButton = ({ label, active, onTap, testId }: FilterButtonProps) => (
  <button
    type="button"
    className={css.button}
    aria-label={label}
    title={label}
    aria-pressed={active}
    disabled={!onTap}
    onClick={useTap(onTap)}
    data-testid={testId}
  >
    <AppIcon icon={Funnel} />
  </button>
);
