/*
 * Draws a note with an icon beside its text; a false warning becomes undefined, so React leaves
 * the data-warning attribute out altogether.
 */
import { Info } from 'lucide';
import { AppIcon } from '../../ui/icons/AppIcon';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import css from './Banner.module.css';

export const Banner = ({ text, warning }: { text: string; warning?: boolean }) => (
  <div className={css.banner} data-warning={warning || undefined} role="note">
    <AppIcon icon={Info} size={22} />
    <p className={css.text}>{frenchSpaces(text)}</p>
  </div>
);
