import { valueAt } from './valueAt';

const forms = {
  m: 'M.',
  mr: 'M.',
  monsieur: 'M.',
  mme: 'Mme',
  madame: 'Mme',
  mlle: 'Mlle',
  mademoiselle: 'Mlle',
} satisfies Readonly<Record<string, 'M.' | 'Mme' | 'Mlle'>>;

/** The empty text where it is none of the three. */
export const normalizeCivility = (text: string): 'M.' | 'Mme' | 'Mlle' | '' =>
  valueAt(forms, text.trim().toLowerCase().replaceAll('.', '')) ?? '';

/** Nothing where the civility does not tell. */
export const sexOfCivility = (text: string): 'F' | 'M' | undefined =>
  normalizeCivility(text) ? (isFeminineCivility(text) ? 'F' : 'M') : undefined;

export const isFeminineCivility = (text: string): boolean => ['Mme', 'Mlle'].includes(normalizeCivility(text));
