import { useEffect } from 'react';
import { lateFailureText, networkErrorMessage } from '../core/failureMessages';
import { AnswerButton } from './AnswerButton';
import { Dialog } from './Dialog';
import { useRoute, type Navigator } from './navigator';
import css from './ProgressDialog.module.css';
import { ProgressRing } from './ProgressRing';
import { useLongWait } from './states/useLongWait';

interface Progress<T> {
  readonly title?: string | undefined;
  /** Given what comes after the teacher has left: nothing may open over what is done meanwhile. */
  readonly late?: (value: T) => unknown;
}

/**
 * Gives what `work` gives; meanwhile nothing else can be tapped. Whoever waits for long is told why and may leave: the
 * work then goes on, a failure is told, and this gives nothing.
 */
export async function runWithProgress<T>(
  navigator: Navigator,
  work: () => Promise<T>,
  { title = 'Un instant…', late }: Progress<T> = {},
): Promise<T | undefined> {
  const running = work();
  // Closed first: what the caller shows next would stand above it, and close with it.
  if (await navigator.show<boolean>(<ProgressDialog title={title} running={running.catch(() => {})} />)) return running;
  const fail = (failure: unknown) => navigator.showTimedMessage(lateFailureText(networkErrorMessage(failure)));
  void running.then(late).catch(fail);
  return undefined;
}

function ProgressDialog({ title, running }: { title: string; running: Promise<unknown> }) {
  const { close } = useRoute();
  const long = useLongWait();
  useEffect(() => void running.then(() => close(true)), [running, close]);
  return (
    <Dialog
      title={title}
      text={long && longText}
      dismissible={false}
      actions={long && <AnswerButton label="Ne plus attendre" answer={false} />}
    >
      <div className={css.ring}>
        <ProgressRing />
      </div>
    </Dialog>
  );
}

const longText =
  'Le réseau ne répond pas encore, ou le téléphone est très occupé. Vous pouvez attendre, ou continuer ailleurs.';
