import { twoDigits } from '../core/days';
import { removeAccents } from '../core/searchText';

const extensionStart = (name: string): number => {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? dot : name.length;
};
const beforeExtension = (name: string, added: string): string => {
  const at = extensionStart(name);
  return name.slice(0, at) + added + name.slice(at);
};

/** `releve_CM1.pdf` made on 14 January 2025 at 09:30:12 is kept as `releve_CM1_20250114-093012.pdf`. */
export function addTimestampToFileName(name: string, moment: Date): string {
  const day = [moment.getFullYear(), moment.getMonth() + 1, moment.getDate()].map(twoDigits).join('');
  const time = [moment.getHours(), moment.getMinutes(), moment.getSeconds()].map(twoDigits).join('');
  return beforeExtension(name, `_${day}-${time}`);
}

/** The name without its time stamp, as a teacher reads it. */
export const displayNameOf = (fileName: string): string =>
  fileName.replace(/_\d{8}-\d{6}(-\d+)?(?=\.[A-Za-z]+$)/, '').replaceAll('_', ' ');

/** `Liste_eleves_CM1_A_2026-2027.pdf`, from `Liste_eleves`, `CM1 A` and `2026-2027`; empty pieces are left out. */
export function joinedFileName(pieces: readonly string[], extension: string): string {
  const written = pieces.map((piece) =>
    piece
      .trim()
      .replace(/[\\/:*?"<>|]/g, '_')
      .replace(/\s+/g, '_'),
  );
  return `${written.filter((piece) => piece !== '').join('_')}.${extension}`;
}

/** In a file's name, letters lose their accents, and all else but digits becomes one line: `EPP d'Angré` gives `EPP_d_Angre`. */
export const inFileName = (text: string): string =>
  removeAccents(text)
    .replace(/œ/gi, 'oe')
    .replace(/[^A-Za-z0-9]+/g, '_');

/** `liste.docx`, then `liste-2.docx`, `liste-3.docx`… */
export function freeFileName(name: string, taken: { has(name: string): boolean }): string {
  let free = name;
  for (let number = 2; taken.has(free); number++) free = beforeExtension(name, `-${number}`);
  return free;
}

/** Phones keep names of 255 bytes; a time stamp, a number and an ending are added to this. */
const longestStem = 200;

/**
 * A name that every phone can keep, whoever gave it: without folders, and without what file systems refuse or read as
 * something else.
 */
export function safeFileName(name: string): string {
  const last = name.split(/[/\\]/).at(-1)!;
  const plain = last.replace(/[\p{Cc}<>:"|?*]/gu, '_').replace(/^[\s.]+|(?<![\s.])[\s.]+$/g, '');
  const at = extensionStart(plain);
  const stem = plain.slice(0, at);
  const { read } = new TextEncoder().encodeInto(stem, new Uint8Array(longestStem));
  return (stem.slice(0, read) || 'document') + plain.slice(at);
}

/** The name with the ending of what the file is said to be: whatever else it ends with opens nothing else. */
export const withEnding = (name: string, ending: string): string =>
  extensionOf(name) === ending.toLowerCase() ? name : `${name}.${ending.toLowerCase()}`;

/** `pdf`, `docx`, `xlsx`…; empty where the name has no ending. */
export const extensionOf = (name: string): string =>
  name.includes('.') ? name.slice(name.lastIndexOf('.') + 1).toLowerCase() : '';
