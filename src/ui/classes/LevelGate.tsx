import type { ReactNode } from 'react';
import type { Level } from '../../core/levels';
import { Page } from '../pages/Page';
import { ScreenHeader } from '../pages/ScreenHeader';
import type { Tap } from '../useTap';
import { NoActiveClassPanel } from './NoActiveClassPanel';

export interface LevelGateProps {
  levels: readonly Level[];
  /** Subject of the refusal: « La banque de poèmes ». */
  toolPhrase: string;
  /** Of the page that refuses. */
  title: string;
  /** Of the active class. */
  level: Level | undefined;
  onOpenClasses: Tap;
  /** The tool. */
  children: ReactNode;
}

/** Shows a tool only where the active class has one of its levels. */
export function LevelGate({ levels, toolPhrase, title, level, onOpenClasses, children }: LevelGateProps) {
  if (level && levels.includes(level)) return children;
  const refusal = `${toolPhrase} concerne le ${levels.join(' et le ')}. Votre classe active est le ${level} : pour y accéder, changez votre classe active.`;
  return (
    <Page header={<ScreenHeader title={title} />}>
      <NoActiveClassPanel message={level && refusal} onOpenClasses={onOpenClasses} />
    </Page>
  );
}
