import type { ReactNode } from 'react';
import { notForClass } from '../../core/activeClass';
import type { Level } from '../../core/levels';
import { Page } from '../pages/Page';
import { ScreenHeader } from '../pages/ScreenHeader';
import type { Tap } from '../useTap';
import { NoActiveClassPanel } from './NoActiveClassPanel';

export interface LevelGateProps {
  levels: readonly Level[];
  /** How the refusal begins: « La banque de poèmes concerne ». */
  concerned: string;
  /** Of the page that refuses. */
  title: string;
  /** Of the class that the tool is opened for. */
  level: Level | undefined;
  /** The name of that class, where it is not the active one. */
  other?: string | undefined;
  onOpenClasses: Tap;
  /** The tool. */
  children: ReactNode;
}

/** Shows a tool only where its class has one of its levels. */
export function LevelGate({ levels, concerned, title, level, other, onOpenClasses, children }: LevelGateProps) {
  if (level && levels.includes(level)) return children;
  const concernedLevels = `${concerned} le ${levels.join(' et le ')}.`;
  const refusal = other
    ? notForClass(concernedLevels, other)
    : `${concernedLevels} Votre classe active est le ${level} : pour y accéder, changez votre classe active.`;
  return (
    <Page header={<ScreenHeader title={title} />}>
      <NoActiveClassPanel message={level && refusal} onOpenClasses={onOpenClasses} />
    </Page>
  );
}
