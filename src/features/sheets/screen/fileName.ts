import { twoDigits } from '../../../core/days';
import { disciplineName } from '../../../core/disciplineNames';
import { cellText } from '../model/cellText';
import type { LessonSheet } from '../model/sheet';

/** `Français_Leçon_3_S2`, and the moment where the name is given once and for all. */
export function sheetFileName({ discipline, position, seance }: LessonSheet, moment?: Date): string {
  const session = cellText(seance).trim();
  const parts = [disciplineName(cellText(discipline)), cellText(position), session && `S${session}`]
    .map((part) =>
      part
        .replace(/[\\/:*?"<>|'’]/g, ' ')
        .trim()
        .replace(/\s+/g, '_'),
    )
    .filter(Boolean);
  return [...(parts.length > 0 ? parts : ['fiche']), ...(moment ? [stamp(moment)] : [])].join('_');
}

const stamp = (moment: Date): string => {
  const day = [moment.getFullYear(), twoDigits(moment.getMonth() + 1), twoDigits(moment.getDate())].join('-');
  return `${day}_${twoDigits(moment.getHours())}${twoDigits(moment.getMinutes())}`;
};
