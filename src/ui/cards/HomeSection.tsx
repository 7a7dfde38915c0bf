/*
 * Draws a header with icon and title above some content, with optional controls to hide the
 * content and to follow a link. It keeps no state: `hidden` comes from the caller, and the eye
 * button merely reports a tap.
 */
import { Eye, EyeOff } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { TextButton } from '../TextButton';
import { FittedText } from '../texts/FittedText';
import type { Tap } from '../useTap';
import css from './HomeSection.module.css';

export interface HomeSectionProps {
  icon: Icon;
  title: string;
  /** What is put away leaves its title only. */
  hidden?: boolean;
  /**
   * Without it there is no eye button. The caller must flip `hidden` itself, or the tap changes
   * nothing here.
   */
  onToggleHidden?: () => void;
  /** At the right, such as « Voir tout ». */
  link?: string;
  onLink?: Tap;
  children: ReactNode;
  testId?: string;
}

/** A titled part of the welcome screen. */
export function HomeSection(props: HomeSectionProps) {
  // Hiding unmounts the children and drops the link. The eye's label carries the title, so a
  // section named "Agenda" offers "Masquer Agenda" or "Afficher Agenda".
  const { icon, title, hidden, onToggleHidden, link, onLink, children, testId } = props;
  return (
    <section className={css.section} data-testid={testId}>
      <header className={css.header} data-hidden={hidden || undefined}>
        <AppIcon icon={icon} size={18} />
        <h2 className={css.title}>
          <FittedText>{title}</FittedText>
        </h2>
        {onToggleHidden && (
          <IconButton
            icon={hidden ? EyeOff : Eye}
            size={18}
            label={`${hidden ? 'Afficher' : 'Masquer'} ${title}`}
            onTap={onToggleHidden}
          />
        )}
        {link && !hidden && <TextButton label={link} onTap={onLink} />}
      </header>
      {!hidden && children}
    </section>
  );
}
