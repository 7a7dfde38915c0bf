import css from './ReportStatusChip.module.css';

const states: Readonly<Record<string, string>> = {
  Finalisé: 'done',
  'Conflit à résoudre': 'conflict',
  'Synchronisation en attente': 'waiting',
  'À compléter': 'waiting',
};

export const ReportStatusChip = ({ status }: { status: string }) => (
  <span className={css.chip} data-state={states[status]}>
    {status}
  </span>
);
