/*
 * Draws one line of the notifications list in two forms: normally with the notice's icon and a dot
 * or chevron, in selection mode with a check mark instead. The row keeps no state; the screen
 * passes in the selection and decides what a tap means.
 */
import { Check } from 'lucide';
import { textOf } from '../../data/json';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { HomeNotice } from './announcements';
import { noticeCategoryLabel, normaliseNoticeTitle } from './noticeTexts';
import css from './NotificationRow.module.css';

interface NotificationRowProps {
  notice: HomeNotice;
  /** Nothing outside the selection mode. */
  selection?: ReadonlySet<string> | undefined;
  onTap: () => void;
  onLongPress: () => void;
}

export function NotificationRow({ notice, selection, onTap, onLongPress }: NotificationRowProps) {
  const { key, title, icon, colour, read, actionData } = notice;
  // Has three values: undefined outside the selection mode, where `aria-pressed` is then left off
  // and the row is a plain button, and true or false within it.
  const selected = selection?.has(key);
  return (
    <li className={css.item}>
      <button
        type="button"
        className={`ink ${css.row}`}
        style={{ '--category': colour }}
        data-unread={!read || undefined}
        data-testid={`notification_${key}`}
        aria-pressed={selected}
        onClick={onTap}
        onContextMenu={(event) => {
          // Keeps the browser's own menu from opening.
          event.preventDefault(); // a long press
          // While selecting, a long press is ignored, because the screen's handler would replace
          // the whole selection with this one key.
          if (!selection) onLongPress();
        }}
      >
        {selection ? (
          <span className={css.check}>
            <AppIcon icon={Check} size={16} thickness={3} />
          </span>
        ) : (
          <span className={css.icon}>
            <AppIcon icon={icon} size={19} />
          </span>
        )}
        <span className={css.texts}>
          <span className={css.title}>{frenchSpaces(normaliseNoticeTitle(title))}</span>
          <span className={css.category}>
            {[noticeCategoryLabel(notice), textOf(actionData['nom'])].filter(Boolean).join(' · ')}
          </span>
        </span>
        {!selection &&
          (read ? (
            <ChevronIcon size={20} colour="var(--text-secondary)" />
          ) : (
            <span className={css.dot} role="img" aria-label="Non lue" data-testid="point_non_lu" />
          ))}
      </button>
    </li>
  );
}
