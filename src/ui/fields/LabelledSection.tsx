/*
 * Draws a section with an icon badge and a second-level heading in its header, and below that
 * whatever children it is given.
 */
import type { ReactNode } from 'react';
import type { Icon } from '../icons/AppIcon';
import { IconBadge } from '../icons/IconBadge';
import css from './LabelledSection.module.css';

export interface LabelledSectionProps {
  icon: Icon;
  title: string;
  children: ReactNode;
}

export const LabelledSection = ({ icon, title, children }: LabelledSectionProps) => (
  <section className={css.section}>
    <header className={css.header}>
      <IconBadge icon={icon} size={38} />
      <h2 className={css.title}>{title}</h2>
    </header>
    {children}
  </section>
);
