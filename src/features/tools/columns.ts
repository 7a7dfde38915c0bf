const gap = 8;
/** Left and right of a tile's text, together. */
const margins = 12;

export interface ToolColumns {
  readonly columns: number;
  readonly textSize: number;
  /** How wide the text of a tile may be. */
  readonly textWidth: number;
}
/** How wide a text is on one line at a size. */
export type Measure = (text: string, size: number) => number;

/** As many columns as leave every name readable on two lines, without breaking a word. */
export function chooseToolColumns(
  labels: readonly string[],
  width: number,
  textScale: number,
  measure: Measure,
): ToolColumns {
  const sizes = textScale > 1.05 ? [12.5] : [12.5, 12];
  const withColumns = (columns: number, textSize: number) => {
    const textWidth = (width - (columns - 1) * gap) / columns - margins;
    return { columns, textSize, textWidth };
  };
  for (const columns of [4, 3, 2])
    for (const size of sizes) {
      const found = withColumns(columns, size);
      if (labels.every((label) => labelFitsTile(label, found, measure))) return found;
    }
  return withColumns(2, 12.5);
}

export function labelFitsTile(
  label: string,
  { textWidth, textSize }: ToolColumns,
  measure: Measure,
  lines = 2,
): boolean {
  const fits = (text: string) => measure(text, textSize) <= textWidth;
  let used = 1;
  let line = '';
  for (const word of label.split(/\s+/)) {
    if (!fits(word)) return false;
    const longer = line ? `${line} ${word}` : word;
    if (fits(longer)) line = longer;
    else {
      line = word;
      used++;
    }
  }
  return used <= lines;
}

/** Broken where both lines are most alike: « Textes / de dictée ». */
export function splitLabelInTwoLines(label: string): string {
  const words = label.split(' ');
  const splits = words
    .slice(1)
    .map((_, index) => [words.slice(0, index + 1).join(' '), words.slice(index + 1).join(' ')]);
  const cost = (lines: readonly string[]) => Math.max(...lines.map((line) => line.length));
  return (splits.toSorted((a, b) => cost(a) - cost(b))[0] ?? words).join('\n');
}
