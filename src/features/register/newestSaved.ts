/**
 * Gives the saving of something that changes faster than it is written: one write at a time, always of the newest state.
 * Each call answers whether a write held its change. Of those that failed together the last answers first, so that
 * changes are taken back in the opposite order.
 */
export function newestSaved(write: () => Promise<void>): () => Promise<boolean> {
  let waiting: ((saved: boolean) => void)[] = [];
  let running = false;
  const run = async () => {
    running = true;
    while (waiting.length > 0) {
      const asked = waiting;
      waiting = [];
      const saved = await write().then(
        () => true,
        () => false,
      );
      if (saved) for (const answer of asked) answer(true);
      else if (waiting.length > 0) waiting = [...asked, ...waiting]; // the next write holds their changes too
      else for (const answer of asked.toReversed()) answer(false);
    }
    running = false;
  };
  return () =>
    new Promise((answer) => {
      waiting.push(answer);
      if (!running) void run();
    });
}
