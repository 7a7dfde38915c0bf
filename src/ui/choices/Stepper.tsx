import { Minus, Plus } from 'lucide';
import { IconButton } from '../IconButton';
import css from './Stepper.module.css';

export interface StepperProps {
  value: number;
  onChange: (value: number) => void;
  least?: number;
  most: number;
  /** What a screen reader says of the whole. */
  label: string;
  /** Of the buttons. */
  less?: string;
  more?: string;
}

/** A small number, changed one by one. */
export const Stepper = ({ value, onChange, least = 0, most, label, less = 'Moins', more = 'Plus' }: StepperProps) => (
  <span className={css.stepper} data-quick role="group" aria-label={label}>
    <IconButton icon={Minus} label={less} onTap={value > least ? () => onChange(value - 1) : undefined} />
    <b>{value}</b>
    <IconButton icon={Plus} label={more} onTap={value < most ? () => onChange(value + 1) : undefined} />
  </span>
);
