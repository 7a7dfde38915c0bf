import type { ReactNode } from 'react';
import { useTap, type Tap } from '../useTap';
import css from './RankedRow.module.css';

interface RankedRowProps {
  /** A dash where there is none. */
  rank: ReactNode;
  name: string;
  detail?: string | null | undefined;
  value?: string;
  /** Without it the row is only read. */
  onTap?: Tap | undefined;
}

/** A pupil of a list by rank: out of sight it is neither laid out nor painted. */
export function RankedRow({ rank, name, detail, value, onTap }: RankedRowProps) {
  const tap = useTap(onTap);
  const content = (
    <>
      <span className={css.rank}>{rank ?? '–'}</span>
      <span className={css.texts}>
        <span className={css.name}>{name}</span>
        {detail && <span className="body-text">{detail}</span>}
      </span>
      {value && <span className={css.value}>{value}</span>}
    </>
  );
  return (
    <li className={css.row}>
      {tap ? (
        <button type="button" className={css.open} onClick={tap}>
          {content}
        </button>
      ) : (
        <div className={css.read}>{content}</div>
      )}
    </li>
  );
}
