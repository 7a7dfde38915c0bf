import { UserRoundPlus, UsersRound } from 'lucide';
import type { ReactNode } from 'react';
import { useApp, type App } from '../../app';
import { notForClass, type ActiveClass, type ForClass } from '../../core/activeClass';
import type { Level } from '../../core/levels';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { ActiveClassChip } from '../../ui/classes/ActiveClassChip';
import { LevelGate } from '../../ui/classes/LevelGate';
import { NoActiveClassPanel } from '../../ui/classes/NoActiveClassPanel';
import { openMainScreen } from '../../ui/navigation/openMainScreen';
import { useNotifier } from '../../ui/navigator';
import { EmptyState } from '../../ui/states/EmptyState';
import { activeClass } from './activeClass';
import { useClassLabel, useSchoolClass } from './useSchoolClass';

// The parts by which every tool that is bound to a class shows it, and leads to where it is changed.

/** Names the class that a screen works for, and leads to where another one is chosen. */
export function SchoolClassChip({ schoolClass }: { schoolClass: ActiveClass }) {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  return (
    <ActiveClassChip
      label={useClassLabel(schoolClass)}
      isActive={active?.classId === schoolClass.classId}
      onTap={() => showActiveClassDialog(app, schoolClass)}
    />
  );
}

/** `shown`: the class that the screen works for. */
export async function showActiveClassDialog(app: App, shown?: ActiveClass): Promise<void> {
  const { showActiveClass } = await import('../../ui/classes/ActiveClassDialog');
  const answer = await showActiveClass(app.navigator, app.service(activeClass).activeClassNotifier.value, shown);
  if (answer) await openMainScreen(app.navigator, answer === 'classes' ? routes.classes : routes.settings);
}

/** In place of a screen that needs an active class. */
export function NoActiveClass({ message }: { message?: string }) {
  const { navigator } = useApp();
  return <NoActiveClassPanel message={message} onOpenClasses={() => openMainScreen(navigator, routes.classes)} />;
}

interface NoPupilsProps {
  classId: string;
  message?: string;
  /** What the screen does once the list of the class is left: it may have pupils now. */
  onReturn?: () => unknown;
}
/** In place of the pupils of a class that has none. */
export function NoPupils({ classId, message = 'Aucun élève dans cette classe.', onReturn }: NoPupilsProps) {
  const { navigator } = useApp();
  const addPupils = async () => {
    await navigator.open(routes.classDetail, { classId });
    void onReturn?.();
  };
  return (
    <EmptyState
      icon={UsersRound}
      message={message}
      action={<BigButton icon={UserRoundPlus} label="Ajouter des élèves" onTap={addPupils} />}
    />
  );
}

/** In place of a tool of the primary school, without a class or for a kindergarten class. `concerned`: « Les exercices concernent ». */
export function PrimaryClassesOnly({ schoolClass, concerned }: ForClass & { concerned: string }) {
  const active = useNotifier(useApp().service(activeClass).activeClassNotifier);
  const label = useClassLabel(schoolClass);
  const levels = `${concerned} les classes du CP1 au CM2.`;
  if (!schoolClass?.level) return <NoActiveClass />;
  return (
    <NoActiveClass
      message={
        schoolClass.classId === active?.classId
          ? `${levels} Votre classe active (${schoolClass.level}) n'en a pas. Pour une autre classe, changez votre classe active.`
          : notForClass(levels, label)
      }
    />
  );
}

export interface ActiveLevelGateProps extends ForClass {
  levels: readonly Level[];
  /** How the refusal begins: « La banque de poèmes concerne ». */
  concerned: string;
  /** Of the page that refuses. */
  title: string;
  children: ReactNode;
}
/** Shows a tool only where its class has one of its levels. */
export function ActiveLevelGate({ schoolClass: wanted, ...given }: ActiveLevelGateProps) {
  const app = useApp();
  const schoolClass = useSchoolClass({ schoolClass: wanted });
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  const label = useClassLabel(schoolClass);
  return (
    <LevelGate
      {...given}
      level={schoolClass?.level}
      other={schoolClass?.classId === active?.classId ? undefined : label}
      onOpenClasses={() => openMainScreen(app.navigator, routes.classes)}
    />
  );
}
