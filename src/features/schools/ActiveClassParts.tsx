import type { ReactNode } from 'react';
import { useApp, type App } from '../../app';
import type { Level } from '../../core/levels';
import { routes } from '../../routes';
import { ActiveClassChip } from '../../ui/classes/ActiveClassChip';
import { LevelGate } from '../../ui/classes/LevelGate';
import { NoActiveClassPanel } from '../../ui/classes/NoActiveClassPanel';
import { openMainScreen } from '../../ui/navigation/openMainScreen';
import { useNotifier } from '../../ui/navigator';
import { activeClass } from './activeClass';

// The parts by which every tool that is bound to a class shows it, and leads to where it is changed.

/** `text` stands in while no class is active, or always with `showTextAsIs`. */
export function ActiveClassButton(given: { text?: string; showTextAsIs?: boolean }) {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  return <ActiveClassChip {...given} active={active} onTap={() => showActiveClassDialog(app)} />;
}

export async function showActiveClassDialog(app: App): Promise<void> {
  const { showActiveClass } = await import('../../ui/classes/ActiveClassDialog');
  const answer = await showActiveClass(app.navigator, app.service(activeClass).activeClassNotifier.value);
  if (answer) await openMainScreen(app.navigator, answer === 'classes' ? routes.classes : routes.settings);
}

/** In place of a screen that needs an active class. */
export function NoActiveClass({ message }: { message?: string }) {
  const { navigator } = useApp();
  return <NoActiveClassPanel message={message} onOpenClasses={() => openMainScreen(navigator, routes.classes)} />;
}

export interface ActiveLevelGateProps {
  levels: readonly Level[];
  /** Subject of the refusal: « La banque de poèmes ». */
  toolPhrase: string;
  /** Of the page that refuses. */
  title: string;
  children: ReactNode;
}
/** Shows a tool only where the active class has one of its levels. */
export function ActiveLevelGate(given: ActiveLevelGateProps) {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  return (
    <LevelGate {...given} level={active?.level} onOpenClasses={() => openMainScreen(app.navigator, routes.classes)} />
  );
}
