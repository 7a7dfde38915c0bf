const forms: Readonly<Record<string, 'M.' | 'Mme' | 'Mlle'>> = {
  m: 'M.',
  mr: 'M.',
  monsieur: 'M.',
  mme: 'Mme',
  madame: 'Mme',
  mlle: 'Mlle',
  mademoiselle: 'Mlle',
};

/** The empty text where it is none of the three. */
export const normalizeCivility = (text: string): 'M.' | 'Mme' | 'Mlle' | '' =>
  forms[text.trim().toLowerCase().replaceAll('.', '')] ?? '';

export const isFeminineCivility = (text: string): boolean => ['Mme', 'Mlle'].includes(normalizeCivility(text));
