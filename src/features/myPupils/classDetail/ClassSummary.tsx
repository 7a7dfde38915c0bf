/*
 * Draws the card that sums up a class: its name, its school where one is given, the school year
 * with the number of pupils, and the split by sex. Everything is computed from the entry at each
 * render, without state.
 */
import { School, UsersRound } from 'lucide';
import { counted } from '../../../core/numbers';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { countsBySex } from '../../../core/sexes';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { IconBadge } from '../../../ui/icons/IconBadge';
import { classDisplayName, type ClassEntry } from '../../schools';
import { sexOf } from '../../pupils';
import css from './ClassDetailScreen.module.css';

export function ClassSummary({ entry }: { entry: ClassEntry }) {
  const pupils = entry.record.eleves;
  // Compares strictly, so `undefined` counts the pupils for whom `sexOf` finds no sex. Two girls,
  // one boy and one unknown give 1, 2 and 1 in the order passed to `countsBySex`.
  const count = (sex: 'F' | 'M' | undefined) => pupils.filter((pupil) => sexOf(pupil) === sex).length;
  /** A line breaks between the parts only. */
  const joined = (...parts: string[]) =>
    parts.flatMap((part) => (part ? [part.replaceAll(' ', '\u00a0')] : [])).join('  •  ');
  // An empty part disappears along with its bullet: without a school year, the pupil count stands
  // alone.
  return (
    <SurfaceCard testId="carte_resume_classe">
      <div className={css.summary}>
        <IconBadge icon={UsersRound} size={56} circle />
        <div className={css.texts}>
          <h2 className={css.name}>{classDisplayName(entry)}</h2>
          {entry.schoolName.trim() && (
            <p className={css.school}>
              <AppIcon icon={School} size={16} />
              {entry.schoolName}
            </p>
          )}
          <p className={css.counts}>{joined(entry.schoolYear, counted(pupils.length, 'élève'))}</p>
          <p className={css.counts}>{joined(...countsBySex(count('M'), count('F'), count(undefined)))}</p>
        </div>
      </div>
    </SurfaceCard>
  );
}
