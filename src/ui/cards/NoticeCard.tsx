/*
 * Shows a message whose tone picks the colours, the default icon and the way it is announced.
 * Title and action are drawn if given.
 */
import { CircleAlert, CircleCheck, Hourglass, Info, TriangleAlert } from 'lucide';
import type { ReactNode } from 'react';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { frenchSpaces } from '../texts/frenchSpaces';
import type { Tone } from '../texts/ToneBadge';
import tones from '../texts/tones.module.css';
import css from './NoticeCard.module.css';

export interface NoticeCardProps {
  message: string;
  tone: Tone;
  title?: string;
  icon?: Icon;
  /** Under the message. */
  action?: ReactNode;
  testId?: string;
}

/**
 * Typed as a full record, so that a tone added to `Tone` fails to compile until it has an icon
 * here.
 */
const icons: Record<Tone, Icon> = {
  neutre: Info,
  succes: CircleCheck,
  alerte: TriangleAlert,
  erreur: CircleAlert,
  attente: Hourglass,
};

/**
 * `erreur` takes the role `alert`, which screen readers announce at once; the other tones are
 * notes. An `icon` from the caller wins over the tone's.
 */
export const NoticeCard = ({ message, tone, title, icon, action, testId }: NoticeCardProps) => (
  <div className={`${css.card} ${tones[tone]}`} role={tone === 'erreur' ? 'alert' : 'note'} data-testid={testId}>
    <span className={css.icon}>
      <AppIcon icon={icon ?? icons[tone]} size={20} />
    </span>
    <div className={css.texts}>
      {title && <strong className={css.title}>{title}</strong>}
      <p className={css.message}>{frenchSpaces(message)}</p>
      {action && <div className={css.action}>{action}</div>}
    </div>
  </div>
);
