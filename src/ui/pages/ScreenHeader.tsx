import { ArrowLeft } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { useRoute } from '../navigator';
import css from './ScreenHeader.module.css';

export interface ScreenHeaderProps {
  title: string;
  /** In one line: the class that the screen works for. */
  subtitle?: string | undefined;
  /** In place of closing the screen, which asks first where there is unsaved work. */
  onBack?: () => void;
  actions?: ReactNode;
  showBack?: boolean;
}

export function ScreenHeader({ title, subtitle, onBack, actions, showBack = true }: ScreenHeaderProps) {
  const { back } = useRoute();
  return (
    <header className={css.header} data-back={showBack || undefined}>
      {showBack && <IconButton icon={ArrowLeft} size={26} label="Retour" onTap={onBack ?? back} />}
      <div className={css.texts}>
        <h1 className={css.title}>{title}</h1>
        {subtitle && <p className={css.subtitle}>{subtitle}</p>}
      </div>
      {actions}
    </header>
  );
}
