import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import type { ActiveClass } from '../../core/activeClass';
import type { Level } from '../../core/levels';
import { Page } from '../pages/Page';
import { ScreenHeader } from '../pages/ScreenHeader';
import { ProgressRing } from '../ProgressRing';
import type { Tap } from '../useTap';
import css from './LevelGate.module.css';
import { NoActiveClassPanel } from './NoActiveClassPanel';

export interface LevelGateProps {
  levels: readonly Level[];
  /** Subject of the refusal: « La banque de poèmes ». */
  toolPhrase: string;
  /** Of the page that refuses. */
  title: string;
  loadActiveClass: () => Promise<ActiveClass | undefined>;
  onOpenClasses: Tap;
  /** The tool. */
  children: ReactNode;
}

/** Shows a tool only where the active class has one of its levels. */
export function LevelGate({ levels, toolPhrase, title, loadActiveClass, onOpenClasses, children }: LevelGateProps) {
  const [found, setFound] = useState<{ level?: Level }>();
  const load = useEffectEvent(loadActiveClass);
  useEffect(() => {
    let shown = true;
    // A class that can't be read is treated as none.
    void load()
      .catch(() => undefined)
      .then((active) => shown && setFound({ level: active?.level }));
    return () => void (shown = false);
  }, []);
  if (!found)
    return (
      <div className={css.loading}>
        <ProgressRing />
      </div>
    );
  const { level } = found;
  if (level && levels.includes(level)) return children;
  const refusal = `${toolPhrase} concerne le ${levels.join(' et le ')}. Votre classe active est le ${level} : pour y accéder, changez votre classe active.`;
  return (
    <Page header={<ScreenHeader title={title} />}>
      <NoActiveClassPanel message={level && refusal} onOpenClasses={onOpenClasses} />
    </Page>
  );
}
