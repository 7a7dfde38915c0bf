/*
 * Draws one pupil as a list item: optional rank, photo, then the name and line, which form a
 * button only if there is a tap to answer. A click and a long press both go through the same
 * `useTap` handler. An `action` brings its own button beside that one, not inside it, and takes
 * the place of the arrow.
 */
import { memo, type ReactNode } from 'react';
import type { PupilRecord } from '../../data/records';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { IconButton } from '../../ui/IconButton';
import { useTap } from '../../ui/useTap';
import { PupilPhoto } from './photos/PupilPhoto';
import { sexOf } from './pupilRecord';
import css from './PupilRow.module.css';
import type { Icon } from '../../ui/icons/AppIcon';

interface PupilRowProps {
  pupil: PupilRecord;
  /** Before the photo. */
  rank?: number;
  /**
   * Given ready to show, as are `line` and `initials`: the row derives none of them from the
   * pupil.
   */
  name: string;
  /** Below the name. */
  line: ReactNode;
  initials: string;
  onTap?: (pupil: PupilRecord) => unknown;
  /** A second thing to do with the pupil, in place of the arrow. */
  action?: { readonly icon: Icon; readonly label: string; readonly onTap: (pupil: PupilRecord) => unknown };
}

/** A pupil in a list; a tap on the photo shows it whole. */
export const PupilRow = memo(function PupilRow(given: PupilRowProps) {
  const { pupil, rank, name, line, initials, onTap, action } = given;
  // Without `onTap` no function is wrapped, and the texts stand outside a button.
  const open = useTap(onTap && (() => onTap(pupil)));
  const texts = (
    <span className={css.texts}>
      <span className={css.name}>{name}</span>
      {line && <span className="body-text">{line}</span>}
    </span>
  );
  return (
    <li className={css.row} data-sex={sexOf(pupil)}>
      {rank !== undefined && (
        <span className={css.rank} aria-hidden>
          {rank}
        </span>
      )}
      <span className={css.photo}>
        <PupilPhoto pupil={pupil} size={46} initials={initials} />
      </span>
      {open ? (
        <button
          type="button"
          className={css.open}
          onClick={open}
          onContextMenu={(event) => {
            // Keeps the browser's own menu from opening over the screen that the press leads to.
            event.preventDefault(); // a long press
            open(event);
          }}
        >
          {texts}
          {!action && <ChevronIcon />}
        </button>
      ) : (
        texts
      )}
      {action && (
        <span className={css.action}>
          <IconButton {...action} about={name} onTap={() => action.onTap(pupil)} />
        </span>
      )}
    </li>
  );
});
