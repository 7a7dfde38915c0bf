import { useLayoutEffect, useRef } from 'react';
import { frenchSpaces } from '../texts/frenchSpaces';
import { useNotifier } from '../useNotifier';
import { keepClear } from './keepClear';
import css from './MessageBar.module.css';
import type { TimedMessages } from './TimedMessages';

interface MessageBarProps {
  messages: TimedMessages;
  /** A dialog or sheet is open: a message at the foot of the screen would lie over its buttons. */
  atTop: boolean;
}

export function MessageBar({ messages, atTop }: MessageBarProps) {
  const message = useNotifier(messages.current);
  const offered = useNotifier(messages.offered);
  const place = useRef<HTMLDivElement>(null);
  const isAtTop = atTop || message?.atTop === true || offered?.atTop === true;
  const isAtFoot = (message ?? offered) !== undefined && !isAtTop;
  useLayoutEffect(() => (isAtFoot ? keepClear(place.current!) : undefined), [isAtFoot]);
  return (
    // Always there: a screen reader tells only what changes in it. An open dialog hides all else that is not `aria-live`.
    <div ref={place} role="status" aria-live="polite" className={css.place} data-top={isAtTop || undefined}>
      {message && (
        // It may lie over what is needed next: a touch puts it away.
        <div key={message.text} className={css.risen}>
          <div className={css.message} onPointerDown={messages.next}>
            <span>{frenchSpaces(message.text)}</span>
          </div>
        </div>
      )}
      {offered && (
        <div key={`offered ${offered.text}`} className={css.risen} data-offered>
          <div
            className={css.message}
            onFocus={() => messages.hold('focus', true)}
            onBlur={() => messages.hold('focus', false)}
            // Not for a finger: it means what lies below, touches it again and again, and would keep the message there.
            onPointerEnter={({ pointerType }) => pointerType === 'mouse' && messages.hold('pointer', true)}
            onPointerLeave={() => messages.hold('pointer', false)}
          >
            <span>{frenchSpaces(offered.text)}</span>
            <button
              type="button"
              className={`ink ${css.action}`}
              onPointerDown={() => messages.hold('pointer', true)}
              onClick={messages.act}
            >
              {offered.action!.label}
            </button>
          </div>
        </div>
      )}
    </div>
  );
}
