import css from './chips.module.css';

const texts: Readonly<Record<string, string>> = { A_JOUR: 'À jour', ANCIENNE: 'Sans nouvelles' };

/** Whether a teacher's phone sent its class lately. */
export const SyncStatusChip = ({ status }: { status: string | null | undefined }) => (
  <span className={css.chip} data-current={status === 'A_JOUR' || undefined}>
    {texts[status ?? ''] ?? 'Jamais synchronisée'}
  </span>
);
