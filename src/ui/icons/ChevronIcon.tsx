import { ChevronRight } from 'lucide';
import { AppIcon } from './AppIcon';
import css from './ChevronIcon.module.css';

/** At the end of a row that leads on. */
export const ChevronIcon = ({ size = 22, colour = 'var(--text-muted)' }: { size?: number; colour?: string }) => (
  <AppIcon className={css.chevron} icon={ChevronRight} size={size} colour={colour} />
);
