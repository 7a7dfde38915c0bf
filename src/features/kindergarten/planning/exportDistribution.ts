/*
 * Turns the plan of a class into a landscape table and passes it on for export.
 * `exportDistribution` gathers the data: records and class from the state, the school calendar,
 * then the timetable, from which it works out the lessons of each session. `distributionTable`
 * makes the rows from these alone, without `home`, so the same input gives the same table.
 */
import { compareTexts } from '../../../core/compareTexts';
import { safeParse } from '../../../core/safeParse';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { schoolCalendar, type SchoolYearCalendar } from '../../calendar';
import { activeClassOf, classDisplayName } from '../../schools';
import { readClassTimetable, type ClassLesson } from '../../timetable';
import { exportKindergartenDocument } from '../documents/exportKindergartenDocument';
import type { DocumentSection } from '../documents/tableDocument';
import type { KindergartenHome } from '../home/KindergartenHome';
import { disciplineLabel } from '../programme/disciplines';
import { sourceTitle } from '../programme/sourceText';
import { dayText, textIn } from '../recordTexts';
import { begunSessions, daysFromWeek, heldLessons, planBegan } from './heldLessons';
import { doneDays, plannedDay, plannedSessions, weekNumber } from './plannedSessions';

/** The plan of the year, every discipline in one table. */
export async function exportDistribution(home: KindergartenHome): Promise<void> {
  // Taken once, before the timetable is awaited, so that records, class and programme belong to
  // the same moment.
  const { records, section, current, programme } = home.state.value;
  // Without a class or a programme it ends quietly and no document is made.
  if (!current || !programme) return;
  const schoolClass = activeClassOf(current);
  const year = home.app.service(schoolCalendar).ofYear(schoolClass.schoolYear);
  const timetable = await readClassTimetable(home.app, schoolClass);
  // The same steps as on the screen that shows the plan, so that both place a session by the same
  // lessons. Here the timetable has been awaited, so `held` is there from the start.
  const held = heldLessons(programme, begunSessions(plannedSessions(records)), timetable, planBegan(records));
  await exportKindergartenDocument(home, 'repartition_maternelle', `Repartition_${classDisplayName(current)}`, {
    title: 'Répartition des séances',
    subtitle: `Maternelle · ${section}`,
    sections: [distributionTable(records, held, year)],
    landscape: true,
  });
}

export function distributionTable(
  records: readonly StoredRecord[],
  held: ReadonlyMap<string, readonly ClassLesson[]>,
  year: SchoolYearCalendar | undefined,
): DocumentSection {
  const done = doneDays(records);
  const weekText = (date: string): string => {
    // `date` may be longer than a day, so the number is looked up with its first ten characters. A
    // text that does not parse, or a week without a number, leaves out the "S3 · " in front.
    const number = safeParse(date) && weekNumber(year, date.slice(0, 10));
    return (number ? `S${number} · ` : '') + dayText(date);
  };
  // One text to sort by: the day decides, then the code of the discipline. 2026-10-05EPS comes
  // before 2026-10-05FR, and both before 2026-10-12EPS.
  const placeOf = (session: StoredRecord) => plannedDay(session, held) + textIn(session, 'discipline');
  // The cells of each row below must keep the order of `columns`, as nothing but their position
  // ties them together.
  const sessions = plannedSessions(records).toSorted((one, other) => compareTexts(placeOf(one), placeOf(other)));
  return {
    name: '',
    columns: [
      { title: 'Semaine', share: 2.2 },
      { title: 'Discipline', share: 2.6 },
      { title: 'Leçon', share: 3.8 },
      { title: 'Séance', share: 4.9 },
      { title: 'Sert', share: 2.3 },
      { title: 'Réalisée le', share: 2 },
    ],
    rows: sessions.map((session) => [
      weekText(plannedDay(session, held)),
      disciplineLabel(textIn(session, 'discipline')),
      textIn(session, 'lecon'),
      sourceTitle(session.donnees['libelle']),
      daysFromWeek(plannedDay(session, held).slice(0, 10), held.get(session.id)),
      dayText(done.get(session.id) ?? ''),
    ]),
  };
}
