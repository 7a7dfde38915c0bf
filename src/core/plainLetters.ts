/**
 * Names typed with decorated letters (bold, script, circled, squared, full width, small capitals) become plain ones, so
 * that they print and sort like any other.
 */
export function normaliseStyledLetters(text: string): string {
  // eslint-disable-next-line no-control-regex
  if (/^[\x00-\x7f]*$/.test(text)) return text;
  return Array.from(text, (letter) => plainOf(letter.codePointAt(0)!) ?? letter).join('');
}
export const normaliseStyledLettersOrNull = (text: string | null): string | null =>
  text === null ? null : normaliseStyledLetters(text);

const letters = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => String.fromCodePoint(first + index));
const upper = letters(0x41, 0x5a);
const latin = [...upper, ...letters(0x61, 0x7a)];
const greek = [
  ...letters(0x391, 0x3a1),
  'ϴ',
  ...letters(0x3a3, 0x3a9),
  '∇',
  ...letters(0x3b1, 0x3c9),
  ...Array.from('∂ϵϑϰϕϱϖ'),
];
const digits = Array.from('0123456789');

/** Each run of decorated letters repeats one plain row: [first, last, row]. */
const runs: readonly (readonly [number, number, readonly string[]])[] = [
  [0x1d400, 0x1d6a3, latin],
  [0x1d6a4, 0x1d6a5, ['i', 'j']],
  [0x1d6a8, 0x1d7c9, greek],
  [0x1d7ce, 0x1d7ff, digits],
  [0x24b6, 0x24cf, upper],
  [0x24d0, 0x24e9, letters(0x61, 0x7a)],
  [0x1f130, 0x1f149, upper],
  [0x1f150, 0x1f169, upper],
  [0x1f170, 0x1f189, upper],
  [0xff01, 0xff5e, letters(0x21, 0x7e)],
  [0x3000, 0x3000, [' ']],
  // lines drawn under or through a text
  [0x332, 0x333, ['']],
  [0x335, 0x338, ['']],
];
const single = new Map<number, string>(
  (
    [
      ['ℂℊℋℌℍℎℐℑℒℓℕℙℚℛℜℝℤℨℬℭℯℰℱℳℴ', 'CgHHHhIILlNPQRRRZZBCeEFMo'],
      ['ᴀʙᴄᴅᴇꜰɢʜɪᴊᴋʟᴍɴᴏᴘǫʀꜱᴛᴜᴠᴡʏᴢ', 'ABCDEFGHIJKLMNOPQRSTUVWYZ'],
    ] as const
  ).flatMap(([styled, plain]) =>
    Array.from(styled, (letter, index) => [letter.codePointAt(0)!, plain[index]!] as const),
  ),
);

function plainOf(code: number): string | undefined {
  const run = runs.find(([first, last]) => code >= first && code <= last);
  return run ? run[2][(code - run[0]) % run[2].length] : single.get(code);
}

/** One space between words, none around; no-break spaces count as spaces. */
export const collapseSpaces = (text: string | null | undefined): string =>
  (text ?? '').replace(/[\s\u00a0]+/g, ' ').trim();
