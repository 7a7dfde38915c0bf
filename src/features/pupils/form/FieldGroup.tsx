import type { ReactNode } from 'react';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import css from './PupilForm.module.css';

interface FieldGroupProps {
  icon: Icon;
  label: string;
  children: ReactNode;
}

/** Looks like an outlined field, and holds several or something else than text. */
export const FieldGroup = ({ icon, label, children }: FieldGroupProps) => (
  <fieldset className={css.group}>
    <legend className={css.label}>{label}</legend>
    <span className={css.groupIcon}>
      <AppIcon icon={icon} size={20} colour="var(--accent)" />
    </span>
    <div>{children}</div>
  </fieldset>
);
