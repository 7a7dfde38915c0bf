import { twoDigits } from '../../../core/days';
import { disciplineName } from '../../../core/disciplineNames';
import { cellText } from '../model/cellText';
import { headerOf, type LessonSheet } from '../model/sheet';

/** `Français_Leçon_3_S2`, and the moment where the name is given once and for all. */
export function sheetFileName(sheet: LessonSheet, moment?: Date): string {
  const parts = ('position' in sheet ? lessonParts(sheet) : sessionParts(sheet))
    .map((part) =>
      part
        .replace(/[\\/:*?"<>|'’]/g, ' ')
        .trim()
        .replace(/\s+/g, '_'),
    )
    .filter(Boolean);
  return [...(parts.length > 0 ? parts : ['fiche']), ...(moment ? [stamp(moment)] : [])].join('_');
}

function lessonParts({ discipline, position, seance }: LessonSheet): readonly string[] {
  const session = cellText(seance).trim();
  // The kindergarten's sessions have a name, « S1 : Ranger pour mieux compter ».
  return [disciplineName(cellText(discipline)), cellText(position), session.replace(/^(?=\d)/, 'S')];
}

/** Of remediation and support, whose head alone tells them apart: `Remédiation_Lecture_CM1_S1`. */
function sessionParts(sheet: LessonSheet): readonly string[] {
  const { Position, Seance } = headerOf(sheet);
  const subject = cellText(Position).replace(/PNAPAS|[–·]/g, ' ');
  const session = /^[^:\d]*(\d+)/.exec(cellText(Seance))?.[1];
  return [
    subject || disciplineName(cellText(sheet['discipline'])),
    cellText(sheet['niveau']),
    session ? `S${session}` : '',
  ];
}

const stamp = (moment: Date): string => {
  const day = [moment.getFullYear(), twoDigits(moment.getMonth() + 1), twoDigits(moment.getDate())].join('-');
  return `${day}_${twoDigits(moment.getHours())}${twoDigits(moment.getMinutes())}`;
};
