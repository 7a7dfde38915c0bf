import { Minus, Plus } from 'lucide-react';
import { IconButton } from '../../../ui/IconButton';
import css from './SubjectEditor.module.css';

const most = 20;

/** How many lines the pupil gets to write on. */
export const LinesStepper = ({ value, onChange }: { value: number; onChange: (lines: number) => void }) => (
  <div className={css.stepper} role="group" aria-label="Lignes de réponse">
    <span className="emphasis">Lignes de réponse</span>
    <span className={css.steps}>
      <IconButton icon={Minus} label="Une ligne de moins" onTap={value > 0 ? () => onChange(value - 1) : undefined} />
      <b>{value}</b>
      <IconButton icon={Plus} label="Une ligne de plus" onTap={value < most ? () => onChange(value + 1) : undefined} />
    </span>
  </div>
);
