import { useEffect } from 'react';
import { Dialog } from './Dialog';
import { useRoute, type Navigator } from './navigator';
import css from './ProgressDialog.module.css';
import { ProgressRing } from './ProgressRing';

/** Gives what `work` gives; meanwhile nothing on the screen can be tapped. The back button does not end the work. */
export async function runWithProgress<T>(
  navigator: Navigator,
  work: () => Promise<T>,
  title = 'Un instant…',
): Promise<T> {
  const running = work();
  // Closed first: what the caller shows next would stand above it, and close with it.
  await navigator.show(<ProgressDialog title={title} running={running.catch(() => {})} />);
  return running;
}

function ProgressDialog({ title, running }: { title: string; running: Promise<unknown> }) {
  const { close } = useRoute();
  useEffect(() => void running.then(() => close()), [running, close]);
  return (
    <Dialog title={title} dismissible={false}>
      <div className={css.ring}>
        <ProgressRing />
      </div>
    </Dialog>
  );
}
