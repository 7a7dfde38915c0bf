import type { Day } from '../../../core/clock';
import { formatFullDate, formatShortDate } from '../../../core/days';
import { plainWords } from '../../../core/labels';
import type { Level } from '../../../core/levels';
import { removeAccents } from '../../../core/searchText';
import { textOf } from '../../../data/json';
import { isRemediation, type TimetableActivity } from '../../timetable';
import type { ListedSheet } from '../list/sheetTexts';

const shownFor = 30 * 24 * 60 * 60_000;

interface Wanted {
  readonly level: Level;
  readonly classId: string;
  readonly today: Day;
  readonly now: Date;
}

/** The sheets that serve an activity of today, the best first, then the newest: made for this day, or for none and not long ago. */
export function sheetsForSlot(
  sheets: readonly ListedSheet[],
  slot: TimetableActivity,
  { level, classId, today, now }: Wanted,
): readonly ListedSheet[] {
  const lesson = lessonOfDay(classId, today, slot);
  return sheets
    .filter(({ id, level: of, generated, entry }) => {
      const isRecent = generated && now.getTime() - +generated <= shownFor;
      return id && of === level && isRecent && isForDay(textOf(entry['date']), today);
    })
    .map((sheet) => ({ sheet, fit: fitOf(sheet, slot.activite, lesson) }))
    .filter(({ fit }) => fit > 0)
    .toSorted((one, other) => other.fit - one.fit || +other.sheet.generated! - +one.sheet.generated!)
    .map(({ sheet }) => sheet);
}

/** `03/12/26`, as it stands above the sheet; one without a date serves any day. */
const isForDay = (date: string | undefined, today: Day): boolean =>
  !date?.trim() || [formatShortDate(today), formatFullDate(today)].includes(date.trim());

/** As the remediation module names the lessons that its sessions stand in, behind their class. */
export const lessonOfDay = (
  classId: string,
  today: Day,
  { debut, activite }: Pick<TimetableActivity, 'debut' | 'activite'>,
): string => [classId, today, debut, activite].join('|');

/** A sheet that names its lesson of the timetable serves no other one; else its discipline decides. */
function fitOf({ entry, discipline, onPhone }: ListedSheet, activity: string, lesson: string): number {
  const wanted = textOf(entry['creneau'])?.trim();
  if (onPhone) return wanted === lesson ? 4 : 0;
  if (wanted) return slotScore(wanted, activity);
  if (isRemediation(activity)) return 0;
  const code = slotDiscipline(activity);
  return code && plain(code) === plain(discipline) ? 1 : 0;
}
const plain = (discipline: string) => removeAccents(discipline.toLowerCase()).replace(/[.\s_]/g, '');

const sharedRemediation = 'remediation lecture mathematiques';

function slotScore(wanted: string, activity: string): number {
  const [one, other] = [plainWords(wanted), plainWords(activity)];
  if (one === other) return 4;
  if (other === sharedRemediation) return one === 'lecture remediation' || one === 'mathematiques remediation' ? 4 : 0;
  if (isRemediation(wanted) || isRemediation(activity)) return 0;
  const subject = subjectOf(wanted);
  return subject && subject === subjectOf(activity) ? 2 : 0;
}
/** `Lecture 2` is `lecture` too. */
const subjectOf = (activity: string) => plainWords(activity.split(/[\d(]/)[0]!);

const disciplines: readonly (readonly [RegExp, string])[] = [
  [/mathematiques/, 'Mathematiques'],
  [/sciences/, 'Sciences_Technologie'],
  [/edhc/, 'EDHC'],
  [/eps/, 'EPS'],
  [/aec/, 'AEC'],
  [/aem/, 'AEM'],
  [/histoire/, 'Histoire'],
  [/geographie/, 'Geographie'],
  [
    /lecture|grammaire|conjugaison|vocabulaire|orthographe|dictee|expression|poesie|ecriture|discrimination|enrichissement/,
    'Francais',
  ],
];

/** As sheets name it; nothing where the lesson is shared by two, or has none. */
export function slotDiscipline(activity: string): string | undefined {
  const name = removeAccents(activity.toLowerCase());
  if (name.includes('/') || name.includes('remediation (')) return undefined;
  return disciplines.find(([words]) => words.test(name))?.[1];
}
