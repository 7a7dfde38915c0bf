import { AppIcon, type Icon } from '../icons/AppIcon';
import css from './FieldLabel.module.css';

/** `htmlFor`: the field that it names. */
export const FieldLabel = (given: { icon: Icon; label: string; optional?: boolean; htmlFor?: string }) => (
  <label className={css.label} htmlFor={given.htmlFor}>
    <AppIcon icon={given.icon} size={17} colour="var(--accent)" />
    <span className={css.text}>
      {given.label}
      {given.optional && <span className={css.optional}>(facultatif)</span>}
    </span>
  </label>
);
