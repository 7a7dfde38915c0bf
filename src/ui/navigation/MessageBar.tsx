import { frenchSpaces } from '../texts/frenchSpaces';
import { useNotifier } from '../useNotifier';
import css from './MessageBar.module.css';
import type { TimedMessages } from './TimedMessages';

interface MessageBarProps {
  messages: TimedMessages;
  /** A dialog or sheet is open, or keys stand at the foot of the page: a message there would lie over them. */
  atTop: boolean | undefined;
}

export function MessageBar({ messages, atTop }: MessageBarProps) {
  const message = useNotifier(messages.current);
  return (
    // Always there: a screen reader tells only what changes in it. An open dialog hides all else that is not `aria-live`.
    <div role="status" aria-live="polite" className={css.place} data-top={atTop || undefined}>
      {message && (
        // It may lie over the keys that are needed next: a touch puts it away.
        <div key={message.text} className={css.message} onPointerDown={message.action ? undefined : messages.next}>
          <span>{frenchSpaces(message.text)}</span>
          {message.action && (
            <button type="button" className={`ink ${css.action}`} onClick={messages.act}>
              {message.action.label}
            </button>
          )}
        </div>
      )}
    </div>
  );
}
