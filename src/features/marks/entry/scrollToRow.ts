const duration = 200;

/**
 * Brings a row to about a third of the visible height, so that the eye finds each next one in the same place. `covered`:
 * how much of the scroller's top something lies over. The answer stops it.
 */
export function scrollToRow(scroller: HTMLElement, row: HTMLElement, covered: number): () => void {
  const view = scroller.getBoundingClientRect();
  const { top, height } = row.getBoundingClientRect();
  const from = scroller.scrollTop;
  const distance = top - view.top - covered - 0.35 * (view.height - covered - height);
  const wanted = Math.min(Math.max(0, from + distance), scroller.scrollHeight - scroller.clientHeight);
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) {
    scroller.scrollTop = wanted;
    return () => {};
  }
  let begun: number | undefined;
  const step = (now: number) => {
    begun ??= now;
    const done = Math.min(1, (now - begun) / duration);
    scroller.scrollTop = from + (wanted - from) * (1 - (1 - done) ** 3);
    if (done < 1) frame = requestAnimationFrame(step);
  };
  let frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}
