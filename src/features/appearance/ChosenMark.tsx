import { Check } from 'lucide-react';
import css from './choices.module.css';

export const ChosenMark = () => (
  <span className={css.mark}>
    <Check size={13} strokeWidth={3} />
  </span>
);
