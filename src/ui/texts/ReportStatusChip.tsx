/*
 * Shows a status as a chip whose `data-state` follows from the French text itself: a wording
 * changed where statuses are made must change in `states` too.
 */
import { valueAt } from '../../core/valueAt';
import css from './ReportStatusChip.module.css';

/**
 * Two texts share `waiting`, and so one look.
 */
const states = {
  Finalisé: 'done',
  'Conflit à résoudre': 'conflict',
  'Synchronisation en attente': 'waiting',
  'À compléter': 'waiting',
} satisfies Readonly<Record<string, string>>;

export const ReportStatusChip = ({ status }: { status: string }) => (
  <span className={css.chip} data-state={valueAt(states, status)}>
    {status}
  </span>
);
