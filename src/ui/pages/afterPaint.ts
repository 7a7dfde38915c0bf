/** Once the next frame has been painted. The answer calls it off. */
export function afterPaint(work: () => void): () => void {
  let task: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    task = setTimeout(work); // the frame has been painted when this task comes
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(task);
  };
}
