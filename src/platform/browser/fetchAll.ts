/**
 * Gives every file to `fetchOne`, three at a time: what the teacher touches meanwhile needs the network too. One that the
 * network has lost waits for its next turn; ten lost in a row, or any other failure, end the whole.
 */
export async function fetchAll<Wanted>(
  files: readonly Wanted[],
  fetchOne: (file: Wanted, ended: AbortSignal) => Promise<void>,
): Promise<void> {
  const queue = [...files];
  let lostInARow = 0;
  const end = new AbortController();
  const work = async () => {
    while (!end.signal.aborted && queue.length > 0) {
      const file = queue.shift()!;
      try {
        await fetchOne(file, end.signal);
        lostInARow = 0;
      } catch (failure) {
        if (isLost(failure) && ++lostInARow < 10) queue.push(file);
        else end.abort(failure);
      }
    }
  };
  // Whoever gives back what an ended try has kept must find nobody writing any more, and not wait for a silent network.
  await Promise.all([work(), work(), work()]);
  end.signal.throwIfAborted();
}

/** No answer came, or it broke off while the cache read it. */
const isLost = (failure: unknown) => failure instanceof TypeError || (failure as Error).name === 'NetworkError';
