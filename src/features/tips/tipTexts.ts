import type { TipEntry } from './tipsFile';

/** In a few lines, without its marks of emphasis. */
export const tipDisplayText = ({ text, title }: TipEntry): string => (text || title).replaceAll('**', '');

/** Whether there is more to see than its text. */
export const tipHasMore = ({ destination, sections }: TipEntry): boolean => !!destination || sections.length > 0;

/** As the card names it. */
export const tipCategoryLabel = (category: string): string =>
  category === 'PEDAGOGIE' ? 'PÉDAGOGIE' : category.toLocaleUpperCase('fr');
