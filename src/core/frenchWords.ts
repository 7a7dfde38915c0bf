const small = [
  'zéro',
  'un',
  'deux',
  'trois',
  'quatre',
  'cinq',
  'six',
  'sept',
  'huit',
  'neuf',
  'dix',
  'onze',
  'douze',
  'treize',
  'quatorze',
  'quinze',
  'seize',
  'dix-sept',
  'dix-huit',
  'dix-neuf',
] as const;
/** From twenty on. */
const tens = ['vingt', 'trente', 'quarante', 'cinquante', 'soixante'] as const;

/** A whole amount as it is written out on an official form; in figures above 999 999. */
export function amountInFrenchWords(amount: number): string {
  if (amount < 1) return small[0];
  if (amount > 999_999) return String(amount);
  const thousands = Math.floor(amount / 1000);
  const rest = amount % 1000;
  const words = [
    ...(thousands > 1 ? [frenchWordsBelowThousand(thousands, false)] : []),
    ...(thousands > 0 ? ['mille'] : []),
    ...(rest > 0 ? [frenchWordsBelowThousand(rest, true)] : []),
  ];
  return words.join(' ');
}

/** `last`: nothing follows, so that « cents » and « quatre-vingts » take their s. */
function frenchWordsBelowThousand(value: number, last: boolean): string {
  const hundreds = Math.floor(value / 100);
  const rest = value % 100;
  if (hundreds === 0) return frenchWordsBelowHundred(rest, last);
  const words = hundreds === 1 ? 'cent' : `${small[hundreds]} cent${rest === 0 && last ? 's' : ''}`;
  return rest === 0 ? words : `${words} ${frenchWordsBelowHundred(rest, last)}`;
}

function frenchWordsBelowHundred(value: number, last: boolean): string {
  if (value < 20) return small[value]!;
  if (value === 80) return last ? 'quatre-vingts' : 'quatre-vingt';
  if (value > 80) return `quatre-vingt-${small[value - 80]}`;
  // « soixante-douze » counts on from sixty
  const ten = Math.min(Math.floor(value / 10), 6);
  const units = value - ten * 10;
  if (units === 0) return tens[ten - 2]!;
  return `${tens[ten - 2]}${units === 1 || units === 11 ? ' et ' : '-'}${small[units]}`;
}

/** `de novembre`, `d'octobre 2026`; `de Yao` and `de Ouattara`, which begin like a consonant. */
export const withDe = (name: string): string =>
  /^(?!(y|ou)[aàâeéèêiîoôu])([aàâeéèêiîoôuy]|h(?!i[eé])[eéèêiîoôuy])/i.test(name) ? `d'${name}` : `de ${name}`;

/** « se moquer » and « s'habiller » stand under « moquer » and « habiller ». */
export const withoutPronoun = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/^(se\s+|s['’]\s*)(?=\p{L})/u, '');
