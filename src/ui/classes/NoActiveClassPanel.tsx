/*
 * Fills a screen that has no content for the class with a message and a button to « Mes classes ».
 */
import { Users } from 'lucide';
import { BigButton } from '../BigButton';
import { EmptyState } from '../states/EmptyState';
import type { Tap } from '../useTap';
import css from './NoActiveClassPanel.module.css';

export interface NoActiveClassPanelProps {
  /**
   * Left out or undefined, it becomes `noClass`; `LevelGate` relies on this when it has no level
   * to name.
   */
  message?: string;
  /** Opens « Mes classes ». */
  onOpenClasses: Tap;
}

const noClass =
  'Aucune classe active.\nCréez ou choisissez votre classe dans « Mes classes » : cet écran vous proposera alors les contenus de son niveau.';

export const NoActiveClassPanel = ({ message = noClass, onOpenClasses }: NoActiveClassPanelProps) => (
  <div className={css.panel}>
    <EmptyState
      icon={Users}
      message={message}
      action={<BigButton icon={Users} label="Mes classes" onTap={onOpenClasses} />}
    />
  </div>
);
