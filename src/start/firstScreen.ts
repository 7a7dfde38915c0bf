import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { showStartError } from './startError';

/** Ends once the screen is seen, so that nothing else takes the phone's time before. */
export async function showFirstScreen(view: ReactNode): Promise<void> {
  const root = createRoot(document.getElementById('root')!, {
    onUncaughtError: (error) => showStartError(error, "Le Marelune s'est arrêté"),
  });
  flushSync(() => root.render(view));
  await Promise.race([
    new Promise((seen) => requestAnimationFrame(() => setTimeout(seen))),
    new Promise((late) => setTimeout(late, 1000)), // a hidden page is not drawn
  ]);
}
