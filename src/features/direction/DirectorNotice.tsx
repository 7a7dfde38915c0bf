/*
 * Renders an icon, a text passed through frenchSpaces and optional children, in a box whose status
 * role lets screen readers announce it without interrupting.
 */
import type { ReactNode } from 'react';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import css from './direction.module.css';

export const DirectorNotice = ({ icon, text, children }: { icon: Icon; text: string; children?: ReactNode }) => (
  <div className={css.notice} role="status">
    <AppIcon icon={icon} size={42} colour="var(--text-secondary)" />
    <p>{frenchSpaces(text)}</p>
    {children}
  </div>
);
