import type { ReactNode } from 'react';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import css from './PupilForm.module.css';

interface FieldGroupProps {
  icon: Icon;
  label: string;
  badge?: ReactNode;
  invalid?: boolean;
  children: ReactNode;
}

/** Looks like a field, and holds several or something else than text. */
export const FieldGroup = ({ icon, label, badge, invalid, children }: FieldGroupProps) => (
  <section className={css.group} data-invalid={invalid || undefined}>
    <span className={css.groupIcon}>
      <AppIcon icon={icon} size={20} colour="var(--accent)" />
    </span>
    <div>
      <div className={css.groupHead}>
        <h2 className={css.label}>{label}</h2>
        {badge}
      </div>
      {children}
    </div>
  </section>
);
