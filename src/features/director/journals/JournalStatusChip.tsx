import css from '../shared/chips.module.css';

const texts: Readonly<Record<string, string>> = { SOUMIS: 'À viser', VISE: 'Visé', A_REVOIR: 'À revoir' };

/** Where a class's week stands. */
export function JournalStatusChip({ status }: { status: string | null | undefined }) {
  const text = texts[status ?? ''];
  return (
    <span className={css.chip} data-current={status === 'VISE' || undefined} data-absent={!text || undefined}>
      {text ?? 'Non soumis'}
    </span>
  );
}
