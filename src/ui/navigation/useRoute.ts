import { createContext, use, useLayoutEffect, type RefObject } from 'react';
import { lateFailureText } from '../../core/failureMessages';
import type { LeaveGuard, Navigator, TypedGuard } from './Navigator';
import type { TimedMessage } from './TimedMessages';

export interface RouteInside {
  /** Closes the page, dialog, sheet or menu with its answer, without asking. */
  readonly close: (answer?: unknown) => void;
  /** What « Annuler » does: asks only where several fields or a long text were typed. */
  readonly cancel: (answer?: unknown) => void;
  /** What the phone's back button does: asks first where there is unsaved work. */
  readonly back: () => void;
  /**
   * At the foot of the screen for four seconds. Once this route is closed only what a tap began is told: who has left
   * before it was over learns how it went.
   */
  readonly showTimedMessage: (text: string, action?: TimedMessage['action']) => void;
  /** The same for what has failed; whoever has left is also told that this is about something asked for before. */
  readonly showFailure: (text: string) => void;
  /** For `useTap`: a tap's work begins; it answers how to end it. */
  readonly beginWork: () => () => void;
  readonly navigator: Navigator;
  readonly id: number;
}
export function routeInside(navigator: Navigator, id: number): RouteInside {
  let underWay = 0;
  const beginWork = () => {
    underWay++;
    return () => {
      underWay--;
    };
  };
  const showTimedMessage: RouteInside['showTimedMessage'] = (text, action) => {
    if (underWay > 0 || navigator.isOpen(id))
      navigator.showTimedMessage(text, action && { ...action, begin: beginWork });
  };
  return {
    navigator,
    id,
    close: (answer) => navigator.close(id, answer),
    cancel: (answer) => void navigator.cancel(id, answer),
    back: () => void navigator.back(id),
    showTimedMessage,
    showFailure: (text) => showTimedMessage(navigator.isOpen(id) ? text : lateFailureText(text)),
    beginWork,
  };
}
export const RouteContext = createContext<RouteInside | null>(null);

/** The route that a component stands in. */
export function useRoute(): RouteInside {
  const route = use(RouteContext);
  if (!route) throw new Error('useRoute() outside of an application');
  return route;
}

/**
 * While there is unsaved work, nothing leaves the route before `ask` has agreed: no back button, arrow or gesture. Texts
 * typed in a dialog or sheet are guarded without it.
 */
export function useLeaveGuard(unsaved: boolean, ask: LeaveGuard): void {
  useGuard('guard', unsaved, ask);
}

export function useGuard(kind: 'guard' | 'typed', unsaved: boolean, ask: LeaveGuard | TypedGuard): void {
  const { navigator, id } = useRoute();
  // With the frame that shows the work: a back button right after it is held too.
  useLayoutEffect(() => {
    if (!unsaved) return;
    const beforeClosingTab = (event: BeforeUnloadEvent) => event.preventDefault();
    navigator.prepareLeave(id, { [kind]: ask });
    addEventListener('beforeunload', beforeClosingTab);
    return () => {
      navigator.prepareLeave(id, { [kind]: undefined });
      removeEventListener('beforeunload', beforeClosingTab);
    };
  }, [navigator, id, kind, unsaved, ask]);
}

/** What the route answers when it is left by a back button. */
export function useBackAnswer(answer: unknown): void {
  const { navigator, id } = useRoute();
  useLayoutEffect(() => navigator.prepareLeave(id, { backAnswer: answer }), [navigator, id, answer]);
}

/**
 * Where the overlays of a route are drawn: inside their own application and their own page, never in `document.body`.
 * Two applications share a document in tests.
 */
export const PortalContext = createContext<RefObject<HTMLElement | null> | undefined>(undefined);
export const usePortal = (): RefObject<HTMLElement | null> | undefined => use(PortalContext);
