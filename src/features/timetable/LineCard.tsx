/*
 * Shows one timetable line as a card: a large button with icon, name, length and note, and beside
 * it the controls given as `children`. The look is chosen first, from whether the line is a
 * section or an activity, and the markup then follows one path for both. The controls stand
 * outside the button, so using them does not count as a tap on the card.
 */
import { Clock, Coffee, Sun } from 'lucide';
import type { ReactNode } from 'react';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useTap, type Tap } from '../../ui/useTap';
import { disciplineIcon } from '../programme';
import { activityColourFamily } from './activityLook';
import { isRecreation } from './recreation';
import { breakAtSlash } from '../../ui/texts/frenchSpaces';
import css from './LineCard.module.css';
import { lowerCaseButFirst } from './lineEntry';
import { isSection, type TimetableLine } from './timetable';

interface LineCardProps {
  line: TimetableLine;
  /** How long a recreation lasts. */
  minutes?: number;
  onTap: Tap;
  /** What moves and changes the line. */
  children: ReactNode;
}

/** An activity or a break. */
export function LineCard({ line, minutes, onTap, children }: LineCardProps) {
  const look = isSection(line) ? lookOfSection(line.section) : lookOfActivity(line.activite);
  // An activity has its own length and ignores `minutes`. A length of 0 counts as unknown, like
  // undefined: the `!!` further down keeps React from printing a bare 0.
  const duration = isSection(line) ? minutes : line.duree_min;
  return (
    <div className={css.card} data-kind={look.kind}>
      <button type="button" className={`ink ${css.main}`} onClick={useTap(onTap)}>
        <span className={css.icon}>
          <AccentIconTile icon={look.icon} tint={look.tint} size={50} />
        </span>
        <span className={css.name}>{breakAtSlash(look.name)}</span>
        {!!duration && (
          <span className={css.duration}>
            <AppIcon icon={Clock} size={15} />
            {duration} min
          </span>
        )}
        {'note' in line && line.note && <span className={css.note}>{line.note}</span>}
      </button>
      <div className={css.actions}>{children}</div>
    </div>
  );
}

const lookOfActivity = (activity: string) =>
  ({ kind: 'activity', name: activity, icon: disciplineIcon(activity), tint: activityColourFamily(activity) }) as const;
/**
 * Returns the same four fields as `lookOfActivity`, which lets the card read them without asking
 * again. `isRecreation` sees the section as written, before its capitals are lowered for display.
 */
const lookOfSection = (section: string) =>
  isRecreation(section)
    ? ({ kind: 'recreation', name: lowerCaseButFirst(section), icon: Coffee, tint: 'vert' } as const)
    : ({ kind: 'section', name: lowerCaseButFirst(section), icon: Sun, tint: 'miel' } as const);
