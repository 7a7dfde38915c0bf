/*
 * Turns a synchronisation status into a short French chip; a missing or unlisted status reads
 * "Jamais synchronisée", and only A_JOUR marks the chip as current.
 */
import { valueAt } from '../../../core/valueAt';
import css from './chips.module.css';

const texts = { A_JOUR: 'À jour', ANCIENNE: 'Sans nouvelles' } satisfies Readonly<Record<string, string>>;

/** Whether a teacher's phone sent its class lately. */
export const SyncStatusChip = ({ status }: { status: string | null | undefined }) => (
  <span className={css.chip} data-current={status === 'A_JOUR' || undefined}>
    {valueAt(texts, status ?? '') ?? 'Jamais synchronisée'}
  </span>
);
