import { directorErrorText } from '../../../api/directorApi';
import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { Notifier } from '../../../core/notifier';

interface HeldDecision {
  readonly told: string;
  /** Begins what is told where it could not be sent. */
  readonly failed: string;
  /** Once the message has gone. */
  readonly send: () => Promise<unknown>;
}

/**
 * `app.service(heldDecisions)`: what is decided at one tap can be taken back as long as its message stands there, and only
 * then leaves the phone. Lists that were read before show it by `made`: the changed members of a journal or a request, under
 * its identifier, which never waits for a decision again.
 */
export const heldDecisions = ({ navigator }: App) => {
  const made = new Notifier<ReadonlyMap<string, object>>(new Map());
  const note = (id: string, decision: object) => {
    made.value = new Map([...made.value, [id, decision]]);
  };
  const forget = (id: string) => {
    made.value = new Map([...made.value].filter(([one]) => one !== id));
  };
  return {
    made,
    note,
    hold(id: string, decision: object, { told, failed, send }: HeldDecision): void {
      note(id, decision);
      navigator.showTimedMessage(told, {
        label: 'Annuler',
        run: () => forget(id),
        otherwise: () =>
          send().catch((failure: unknown) => {
            forget(id);
            throw new RuleError(`${failed} ${directorErrorText(failure)}`);
          }),
      });
    },
  };
};
