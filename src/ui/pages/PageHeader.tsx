/*
 * Draws the header of a screen: title and subtitle, with a back arrow, an illustration and actions
 * where they are given. Its state reaches the stylesheet as data attributes, which are undefined
 * rather than false when off, so that React leaves them out and a selector can test for their mere
 * presence.
 */
import { ArrowLeft } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { Illustration } from '../icons/Illustration';
import { useRoute } from '../navigator';
import css from './PageHeader.module.css';

export interface PageHeaderProps {
  title: string;
  /**
   * Lands inside a `<p>`, so it must hold inline content only.
   */
  subtitle?: ReactNode;
  /** A file of `public/illustrations`, drawn where there is room. */
  illustration?: string;
  /**
   * Off unless asked for, whereas `ScreenHeader` shows its arrow by default.
   */
  showBack?: boolean;
  /** In place of leaving the screen. */
  onBack?: () => void;
  actions?: ReactNode;
}

export function PageHeader({ title, subtitle, illustration, showBack, onBack, actions }: PageHeaderProps) {
  const { back } = useRoute();
  return (
    <header className={css.header} data-back={showBack || undefined} data-illustrated={!!illustration || undefined}>
      {illustration && (
        <span className={css.illustration} data-actions={!!actions || undefined}>
          <Illustration name={illustration} height={92} align="right center" />
        </span>
      )}
      {showBack && <IconButton icon={ArrowLeft} size={26} label="Retour" onTap={onBack ?? back} />}
      <div className={css.texts}>
        <h1 className={css.title}>{title}</h1>
        {subtitle && <p className={css.subtitle}>{subtitle}</p>}
      </div>
      {actions && <div className={css.actions}>{actions}</div>}
    </header>
  );
}
