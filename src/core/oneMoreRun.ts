/**
 * Gives `work` as a call that never runs twice at a time: whoever calls while it runs waits for one more run, which then
 * knows what has changed meanwhile.
 */
export function oneMoreRun(work: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | undefined;
  let again = false;
  const run = async () => {
    do {
      again = false;
      await work();
    } while (again);
  };
  return () => {
    if (running) again = true;
    return (running ??= run().finally(() => (running = undefined)));
  };
}
