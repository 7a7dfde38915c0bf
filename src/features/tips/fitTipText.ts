/** The text where it fits, else as many of its first words as do, and dots. */
export function fitTipText(text: string, fits: (text: string) => boolean): { shown: string; cut: boolean } {
  if (fits(text)) return { shown: text, cut: false };
  const words = text.split(' ');
  const first = (count: number) => words.slice(0, count).join(' ');
  let best = 1;
  for (let low = 1, high = words.length - 1; low <= high;) {
    const middle = Math.floor((low + high) / 2);
    if (fits(`${first(middle)}…`)) {
      best = middle;
      low = middle + 1;
    } else high = middle - 1;
  }
  return { shown: `${first(best).replace(/[\s,;:.!?–—-]+$/u, '')}…`, cut: true };
}
