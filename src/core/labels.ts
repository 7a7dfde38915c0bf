const unaccented: Readonly<Record<string, string>> = {
  é: 'e',
  è: 'e',
  ê: 'e',
  ë: 'e',
  à: 'a',
  â: 'a',
  ç: 'c',
  ô: 'o',
  î: 'i',
  ï: 'i',
  û: 'u',
  ù: 'u',
};
/** A name as it is compared: without case, accents, hyphens or doubled blanks. */
export const normaliseLabelKey = (name: string): string =>
  name
    .trim()
    .toLowerCase()
    .replace(/[éèêëàâçôîïûù]/g, (letter) => unaccented[letter]!)
    .replace(/[\s\-_]+/g, ' ')
    .trim();
