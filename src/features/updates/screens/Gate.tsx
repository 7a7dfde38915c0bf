/*
 * Lays out a full page with an icon, a focused heading and whatever content the caller passes.
 */
import { useEffect, useRef, type ReactNode } from 'react';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import css from './Gate.module.css';

/** A page over everything else; what lies below keeps its state. */
export function Gate({
  icon,
  title,
  testId,
  children,
}: {
  icon: Icon;
  title: string;
  testId: string;
  children: ReactNode;
}) {
  const heading = useRef<HTMLHeadingElement>(null);
  // Runs once on mount, so that a screen reader starts at the new page; tabIndex -1 lets the
  // heading take focus from code without becoming a tab stop.
  useEffect(() => heading.current?.focus(), []);
  return (
    <main className={css.gate} data-testid={testId}>
      <AppIcon icon={icon} size={72} />
      <h1 ref={heading} tabIndex={-1} className={css.title}>
        {title}
      </h1>
      {children}
    </main>
  );
}
