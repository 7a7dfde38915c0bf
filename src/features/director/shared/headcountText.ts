import type { Received } from '../../../api/answerForm';
import type { Headcount } from '../../../core/directorAnswers';
import { uncountedTexts } from '../../../core/headcount';
import { counted } from '../../../core/numbers';

/** `38 élèves`: a line breaks before the count, never behind its number. */
export const heldCount = (count: number, words: string): string => counted(count, words).replace(' ', '\u00A0');

/** `38 élèves (20 F, 18 G)`; a dash, and why, for what is not known of everybody. */
export const headcountText = ({ effectif = 0, filles, garcons, sans_genre }: Received<Headcount>): string => {
  const parts = [`${filles ?? '–'}\u00A0F`, `${garcons ?? '–'}\u00A0G`, ...uncountedTexts({ sans_genre })];
  return `${heldCount(effectif, 'élève')} (${parts.join(', ')})`;
};
export const repeatersText = ({ redoublants, sans_scolarite }: Received<Headcount>): string =>
  typeof redoublants === 'number'
    ? heldCount(redoublants, 'redoublant')
    : ['–\u00A0redoublants', ...uncountedTexts({ sans_scolarite }).map((why) => `(${why})`)].join(' ');
