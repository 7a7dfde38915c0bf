import { capitalizeFirst } from '../../core/names';
import type { HomeNotice } from './announcements';

const categories = new Map([
  ['maj', 'Mise à jour'],
  ['parents', 'Ma classe'],
  ['annonce', "Message de l'équipe"],
]);

/** What a notice is about, told by the beginning of its key. */
export const noticeCategoryLabel = ({ key }: Pick<HomeNotice, 'key'>): string =>
  categories.get(key.split(':', 1)[0]!) ?? 'Notification';

const acronyms = new Set('PNAPAS APC PDF EPS AEC EDHC CEPE DREN IEP CAFOP PRO MAX SMS CFA'.split(' '));
const word = /[A-Za-zÀ-ÖØ-öø-ÿŒœ0-9']+/g;

/** A title written in capitals as a sentence; any other as it stands. */
export function normaliseNoticeTitle(text: string): string {
  const letters = text.split('').filter((sign) => sign.toLowerCase() !== sign.toUpperCase());
  const capitals = letters.filter((letter) => letter !== letter.toLowerCase());
  if (letters.length < 8 || capitals.length < 0.8 * letters.length) return text;
  let isFirst = true;
  return text.replace(word, (found) => {
    const begins = isFirst;
    isFirst = false;
    if (acronyms.has(found.toUpperCase()) || /\d/.test(found)) return found;
    const small = found.toLowerCase();
    return begins ? capitalizeFirst(small) : small;
  });
}
