import { ArrowLeft } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { useHomeScope } from '../cards/HomeScope';
import { AppIcon } from '../icons/AppIcon';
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
  const home = useHomeScope();
  const leave = onBack ?? back;
  return (
    <header className={css.header} data-back={showBack || undefined}>
      {showBack &&
        (home ? (
          <button type="button" className={css.glass} aria-label="Retour" title="Retour" onClick={leave}>
            <AppIcon icon={ArrowLeft} />
          </button>
        ) : (
          <IconButton icon={ArrowLeft} size={26} label="Retour" onTap={leave} />
        ))}
      <div className={css.texts}>
        <h1 className={css.title}>{title}</h1>
        {subtitle && <p className={css.subtitle}>{subtitle}</p>}
      </div>
      {actions}
    </header>
  );
}
