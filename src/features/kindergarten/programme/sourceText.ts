/** The programme's texts keep the marks of printed guides: symbol fonts, bullets, lines cut in the middle. */
export const normaliseSourceText = (value: unknown): string =>
  plainText(value)
    // a lone left brace is how a symbol font gave "à"
    .replace(/(?<=^|[\s’'(/])\{(?=[\s…]|$)/g, 'à')
    .replace(/[\uF0B7\uF0D8●][ \t]*/g, '-')
    .replaceAll('\uF05B', '[')
    .replaceAll('\uF05D', ']');

const plainText = (value: unknown): string => {
  if (value === null || value === undefined) return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value as string | number | boolean);
};

/** The items of a printed block: a line that only continues the one before is joined to it. */
export function splitSourceItems(value: unknown): string[] {
  const items: string[] = [];
  for (const line of normaliseSourceText(value).split('\n')) {
    const text = line.trim();
    if (!text) continue;
    const last = items.at(-1);
    if (last !== undefined && /(\s(ou|et)|,)$/.test(last))
      items[items.length - 1] = `${last} ${stripLeadingBullet(text)}`;
    else if (last !== undefined && !/^([-•]|S\s*\d|\d+[.)-])/.test(text)) items[items.length - 1] = `${last} ${text}`;
    else items.push(text);
  }
  return items.map((item) => item.replace(/\s{2,}/g, ' ').trim());
}

export const stripLeadingBullet = (text: string): string => text.replace(/^[-•]\s*/, '');

/** How titles of lessons, sessions and activities are shown. */
export const sourceTitle = (value: unknown): string => splitSourceItems(value).map(stripLeadingBullet).join(' ; ');

/** One cell of a printed table. */
export const cellText = (value: unknown): string =>
  value === 'None'
    ? ''
    : splitSourceItems(value)
        .map((item) => stripLeadingBullet(item).replace(/(?<!\s)\s*(?<![;,.])[;,.]+$/, ''))
        .filter(Boolean)
        .join(', ');
