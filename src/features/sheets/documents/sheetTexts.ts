import { cellText } from '../model/cellText';

/**
 * The texts of sheets come out of the pages of the official guides, with their private bullets, their words in angle
 * brackets and sentences broken over lines: here they become plain French again.
 */
export function normaliseSheetText(text: string): string {
  const plain = text
    .replaceAll('\r', '')
    .replaceAll('\uF020', ' ')
    .replace(/[\uF0B7\uF0A7●▪❖❑✓✔■◦]/g, '•')
    .replace(/[➢\u{1F87A}➔➜]/gu, '→')
    .replaceAll('˃', '>')
    .replaceAll('˂', '<')
    .replace(/<\s*U\s*>/g, 'U')
    .replace(/<([A-Za-zÀ-ÿ'’ -]{2,30})>/g, (_, words: string) => `« ${words.trim()} »`);
  const kept: string[] = [];
  let isBroken = false;
  for (const raw of plain.split('\n')) {
    const line = raw.replace(/[ \t]+/g, ' ').trim();
    if (/^DOCUMENT DE FORMATION .*DPFC/i.test(line)) continue; // the head of the guide's pages
    if (line === '') {
      isBroken = true;
      continue;
    }
    const last = kept.at(-1);
    if (last !== undefined && !isBroken && goesOn(last, line))
      kept[kept.length - 1] = /[^ ]-$/.test(last) ? last + line : `${last} ${line}`;
    else kept.push(line);
    isBroken = false;
  }
  return kept.join('\n');
}

const beginsAnew =
  /^(\d+[.)]\s|[-–•→]\s?|[a-z]\)\s|En (grand|petits?|individuel)|A retenir|À retenir|A noter|À noter|N\.?B|Exemple|Réponse|Pour ce groupe|Indication|ETAPE|Étape)/i;

/** Whether a line is the rest of the sentence above it. */
function goesOn(above: string, line: string): boolean {
  if (beginsAnew.test(line) || /[.:;!?»)]$/.test(above)) return false;
  const first = line.charAt(0);
  return (first === first.toLowerCase() && first !== first.toUpperCase()) || /^[«(\d]/.test(line);
}

/** On one line. */
export const flattenSheetText = (value: unknown): string => normaliseSheetText(cellText(value)).replaceAll('\n', ' ');

/** Each material once, whatever its capitals. */
export function dedupeMaterials(list: string): string {
  const seen = new Map<string, string>();
  for (const piece of list.split(/\s*;\s*/)) {
    const name = piece.trim();
    const key = name.toLowerCase().replace(/\s+/g, ' ');
    if (name && !seen.has(key)) seen.set(key, name);
  }
  return [...seen.values()].join(' ; ');
}
