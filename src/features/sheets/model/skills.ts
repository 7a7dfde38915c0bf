import { isJsonMap, listIn } from '../../../data/json';
import { cellText } from './cellText';
import type { LessonSheet } from './sheet';

/** Skills that share one content: it is written with the first of them, and the others leave theirs empty. */
export function skillGroups(sheet: LessonSheet): number[][] {
  const entries = listIn(sheet['habiletes_contenus']);
  const groups: number[][] = [];
  let open = false;
  entries.forEach((entry, index) => {
    if (!isJsonMap(entry)) {
      open = false;
      return;
    }
    const hasContent = cellText(entry['contenu']).trim() !== '';
    if (open && !hasContent) groups.at(-1)!.push(index);
    else groups.push([index]);
    open ||= hasContent;
  });
  return groups;
}
