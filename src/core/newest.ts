/** For questions of which only the last one counts: each begins by `const isNewest = begin()`, asked when its answer is there. */
export function newest(): () => () => boolean {
  let last = 0;
  return () => {
    const mine = ++last;
    return () => mine === last;
  };
}
