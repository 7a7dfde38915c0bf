/*
 * Draws a pupil of a class as a numbered row that always opens something. Unlike a row that is
 * handed its texts, it derives name, line and initials from the record through `pupilList`, so the
 * parent passes only the pupil, the rank and whether details are wanted.
 */
import { memo } from 'react';
import type { PupilRecord } from '../../../data/records';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useTap } from '../../../ui/useTap';
import { PupilPhoto } from '../photos/PupilPhoto';
import { sexOf } from '../pupilRecord';
import { initialsOf, listedLine, listedName } from './pupilList';
import css from './PupilRow.module.css';

interface PupilRowProps {
  pupil: PupilRecord;
  rank: number;
  /**
   * Handed on to `listedLine`, which decides the line under the name; an empty result leaves the
   * line out.
   */
  details: boolean;
  /**
   * Receives the pupil, so one function can serve all rows; keeping it the same between renders
   * lets `memo` skip unchanged rows.
   */
  onTap: (pupil: PupilRecord) => Promise<void>;
}

export const PupilRow = memo(function PupilRow({ pupil, rank, details, onTap }: PupilRowProps) {
  const open = useTap(() => onTap(pupil));
  const line = listedLine(pupil, details);
  return (
    <div className={css.row} data-sex={sexOf(pupil)}>
      <span className={css.rank}>{rank}</span>
      <span className={css.photo}>
        <PupilPhoto pupil={pupil} size={46} initials={initialsOf(pupil)} />
      </span>
      <button
        type="button"
        className={css.open}
        onClick={open}
        onContextMenu={(event) => {
          event.preventDefault(); // a long press
          open?.();
        }}
      >
        <span className={css.texts}>
          <span className={css.name}>{listedName(pupil)}</span>
          {line && <span className="body-text">{line}</span>}
        </span>
        <ChevronIcon />
      </button>
    </div>
  );
});
