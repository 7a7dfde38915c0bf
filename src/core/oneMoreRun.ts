/**
 * Gives `work` as a call that never runs twice at a time: whoever calls while it runs waits for one more run, which then
 * knows what has changed meanwhile.
 */
export function oneMoreRun(work: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | undefined;
  let again = false;
  const run = async () => {
    try {
      do {
        again = false;
        await work();
      } while (again);
    } finally {
      running = undefined; // at once: a call made from now on begins a run of its own
    }
  };
  return () => {
    if (running) again = true;
    return (running ??= run());
  };
}
