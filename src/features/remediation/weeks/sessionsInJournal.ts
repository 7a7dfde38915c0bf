/*
 * Writes the sessions that a class has held into the matching week of its journal. The stored
 * sessions are narrowed to those held in that school year and week, each gets a title, and they
 * are added to the plan one after another. Each addition returns a new plan, which the next one
 * starts from, so the plan passed in is not changed. A failure while reading is logged and gives
 * back the plan as it came.
 */
import { compareTexts } from '../../../core/compareTexts';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { weekday, weekdayNames } from '../../../core/days';
import { plainWords } from '../../../core/labels';
import { textOf } from '../../../data/json';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import type { RecordReader } from '../../../data/moduleRecords/recordReader';
import { schoolYearOf, schoolYearOfDay } from '../../../core/schoolYears';
import { readLesson } from '../../../data/timetableLessons';
import { safeParse } from '../../../core/safeParse';
import { schoolCalendar } from '../../calendar';
import { remediationGuide } from '../guides/loadPnapasGuide';
import type { ModuleRecord } from '../module/contents';
import { remediationPathOfLevel } from '../module/paths';
import { programmingDates } from '../records/classConfiguration';
import { oneInEachSlot, type SessionRecord } from '../records/sessions';
import { returnOfYear } from './loadTimetableContext';
import { schoolWeekOf } from './slots';

interface Line {
  readonly label: string;
  readonly text: string;
}
/** A week of the class journal: by day and column, what is done. */
interface JournalWeek {
  readonly week: number;
  readonly days: readonly { readonly name: string; readonly cells: Readonly<Record<string, readonly Line[]>> }[];
}

/** The plan with the sessions that the class has held that week; as it was where they can't be read. */
export async function addRemediationSessions<Plan extends JournalWeek>(
  app: App,
  plan: Plan,
  { classId, level, schoolYear }: Pick<ActiveClass, 'classId' | 'schoolYear'> & { readonly level: string },
): Promise<Plan> {
  try {
    const store = await app.service(remediationRecords).openIfUsed();
    const configs = await store?.listClassRecords(classId, 'config_classe');
    // Where a class has several configurations, the last one listed counts.
    const config = configs?.at(-1) as ModuleRecord<'config_classe'> | undefined;
    if (!store || !config) return plan;
    const calendar = app.service(schoolCalendar).ofYear(schoolYear);
    const schoolReturn = returnOfYear({ schoolYear }, programmingDates(config).schoolReturn);
    const sessions = (await store.listClassRecords(classId, 'seance')) as SessionRecord[];
    // One session is kept for each slot before the status is looked at, so a slot whose kept
    // session was not held adds nothing.
    const held = oneInEachSlot(sessions)
      .filter(({ donnees: { date, statut } }) => {
        // The year has to be checked as well as the week, since week numbers come back every year.
        const isOfYear = !!date && schoolYearOfDay(date) === schoolYearOf(schoolYear);
        return statut === 'effectuee' && isOfYear;
      })
      .filter(({ donnees }) => schoolWeekOf(donnees, { calendar, schoolReturn }) === plan.week)
      .toSorted((one, other) => compareTexts(one.id, other.id));
    // The titles keep the order of `held`, which lets the reduction below pair them by index.
    const titles = await Promise.all(held.map((session) => titleOf(app, store, session)));
    const module = remediationPathOfLevel(level) === 'soutien_cp' ? 'Soutien PNAPAS' : 'Remédiation PNAPAS';
    // Each step sees the lines filled by the one before, so two sessions of a day don't take the
    // same free line. A session without a title is written with the module's name alone.
    return held.reduce(
      (filled, session, index) =>
        withSession(filled, session, [module, titles[index]].filter(Boolean).join(' – '), level),
      plan,
    );
  } catch (failure) {
    console.warn(failure);
    return plan;
  }
}

/** By its number in the guide; a sheet that was chosen, by what is done in it, else by its title without the module's name. */
async function titleOf(
  app: App,
  records: RecordReader,
  { donnees: { source, fiche_id } }: SessionRecord,
): Promise<string> {
  if (source?.type === 'bibliotheque') return `séance ${source.ordre}`;
  if (source?.type === 'fiche_cp') {
    // If the guide can't be loaded, the failure is logged and the title is sought in the saved
    // sheet instead.
    const guide = await app.service(remediationGuide)().catch(console.warn);
    const model = guide?.soutien.fiches.find(({ id }) => id === source.fiche_modele_id);
    if (model) return model.titre;
  }
  const sheet = typeof fiche_id === 'string' ? await records.getRecord(fiche_id) : undefined;
  return (textOf(sheet?.donnees['titre']) ?? '').trim().replace(/^SOUTIEN PNAPAS – /, '');
}

/** In the line that the journal keeps free for it, or in one of its own. */
function withSession<Plan extends JournalWeek>(
  plan: Plan,
  { donnees }: SessionRecord,
  text: string,
  level: string,
): Plan {
  // A date that can't be read has no weekday, so the session is left out of the journal.
  if (!safeParse(donnees.date ?? '')) return plan;
  const name = weekdayNames[weekday(donnees.date!) - 1];
  const mathematics = donnees.discipline === 'mathematiques';
  const column = mathematics ? 'maths' : 'lecture';
  const place = plan.days.findIndex((day) => day.name === name);
  const lines = plan.days[place]?.cells[column] ?? [];
  // Nothing to do when the plan lacks that day, or when a line already says this. The comparison
  // uses the text as it would stand after that line's own label, so adding a session twice writes
  // it once.
  if (place < 0 || lines.some((line) => line.text === textAfter(line, text))) return plan;
  // A free line is one whose label is read as a remediation lesson at this level and whose text is
  // blank; what a teacher wrote is not replaced.
  const free = lines.findIndex(
    ({ label, text: own }) => readLesson(label, level).sheet === 'remediation' && !own.trim(),
  );
  const filled =
    free < 0
      ? [...lines, { label: mathematics ? 'Mathématiques' : 'Lecture', text }]
      : lines.with(free, { ...lines[free]!, text: textAfter(lines[free]!, text) });
  const days = plan.days.map((day, index) =>
    index === place ? { ...day, cells: { ...day.cells, [column]: filled } } : day,
  );
  return { ...plan, days };
}

/** « Remédiation » is followed by « PNAPAS – séance 1 »: the word stands there already. */
function textAfter({ label }: Line, text: string): string {
  // Compared as plain words, so capitals don't matter. After the label `Remédiation`, `Remédiation
  // PNAPAS – séance 1` loses its first word; after `Lecture` it stays whole.
  const [first = '', ...others] = text.split(' ');
  return plainWords(label).split(' ').includes(plainWords(first)) ? others.join(' ') : text;
}
