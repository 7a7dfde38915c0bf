/*
 * Draws the small check that the font and theme tiles show when selected.
 */
import { Check } from 'lucide';
import css from './choices.module.css';
import { AppIcon } from '../../ui/icons/AppIcon';

export const ChosenMark = () => (
  <span className={css.mark}>
    <AppIcon icon={Check} size={13} thickness={3} />
  </span>
);
