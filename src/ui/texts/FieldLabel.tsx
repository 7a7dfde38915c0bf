import { AppIcon, type Icon } from '../icons/AppIcon';
import css from './FieldLabel.module.css';

/** Above a choice, which bears the same text as its `label`. */
export const FieldLabel = ({ icon, label }: { icon: Icon; label: string }) => (
  <span className={css.label}>
    <AppIcon icon={icon} size={17} colour="var(--accent)" />
    <span className={css.text}>{label}</span>
  </span>
);
