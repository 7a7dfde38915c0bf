import { memo } from 'react';
import type { PupilRecord } from '../../data/records';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { useTap } from '../../ui/useTap';
import { PupilPhoto } from './photos/PupilPhoto';
import { sexOf } from './pupilRecord';
import css from './PupilRow.module.css';

interface PupilRowProps {
  pupil: PupilRecord;
  /** Before the photo. */
  rank?: number;
  name: string;
  /** Below the name. */
  line: string;
  initials: string;
  onTap: (pupil: PupilRecord) => unknown;
}

/** A pupil in a list; a tap on the photo shows it whole. */
export const PupilRow = memo(function PupilRow({ pupil, rank, name, line, initials, onTap }: PupilRowProps) {
  const open = useTap(() => onTap(pupil));
  return (
    <li className={css.row} data-sex={sexOf(pupil)}>
      {rank !== undefined && <span className={css.rank}>{rank}</span>}
      <span className={css.photo}>
        <PupilPhoto pupil={pupil} size={46} initials={initials} />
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
          <span className={css.name}>{name}</span>
          {line && <span className="body-text">{line}</span>}
        </span>
        <ChevronIcon />
      </button>
    </li>
  );
});
