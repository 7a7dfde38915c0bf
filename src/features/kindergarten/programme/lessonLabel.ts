/*
 * Puts a lesson's number before its title; where that is blank or the text 'null', the title
 * stands alone.
 */
import type { Lesson } from './programme';
import { sourceTitle } from './sourceText';

/** `Leçon 3 · Les couleurs` */
export function lessonLabel({ numero_source, titre_source }: Lesson): string {
  const number = String(numero_source ?? '').trim();
  const title = sourceTitle(titre_source);
  return number && number !== 'null' ? `Leçon ${number} · ${title}` : title;
}
