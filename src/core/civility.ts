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

export const isFeminineCivility = (text: string): boolean => ['Mme', 'Mlle'].includes(normalizeCivility(text));
