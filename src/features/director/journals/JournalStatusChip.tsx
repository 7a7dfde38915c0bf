/*
 * Shows a journal's status as a short label; a missing status, or one without a text, reads "Non
 * soumis" and is marked as absent.
 */
import { valueAt } from '../../../core/valueAt';
import css from '../shared/chips.module.css';

const texts = { SOUMIS: 'À viser', VISE: 'Visé', A_REVOIR: 'À revoir' } satisfies Readonly<Record<string, string>>;

/** Where a class's week stands. */
export function JournalStatusChip({ status }: { status: string | null | undefined }) {
  const text = valueAt(texts, status ?? '');
  return (
    <span className={css.chip} data-current={status === 'VISE' || undefined} data-absent={!text || undefined}>
      {text ?? 'Non soumis'}
    </span>
  );
}
