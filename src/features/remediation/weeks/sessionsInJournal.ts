import { compareTexts } from '../../../core/compareTexts';
import type { App } from '../../../app';
import { weekday, weekdayNames } from '../../../core/days';
import { textOf } from '../../../data/json';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import type { RecordReader } from '../../../data/moduleRecords/recordReader';
import { schoolYearOf, schoolYearOfDay } from '../../../core/schoolYears';
import { safeParse } from '../../../core/safeParse';
import { remediationPathOfLevel } from '../module/paths';
import { oneInEachSlot, type SessionRecord } from '../records/sessions';

interface Line {
  readonly label: string;
  readonly text: string;
}
/** A week of the class journal: by day and column, what is done. */
interface JournalWeek {
  readonly week: number;
  readonly days: readonly { readonly name: string; readonly cells: Readonly<Record<string, readonly Line[]>> }[];
}

/**
 * The plan with the sessions that the classes of the level have held that week of the school year; as it was where they
 * can't be read.
 */
export async function addRemediationSessions<Plan extends JournalWeek>(
  app: App,
  plan: Plan,
  { level, schoolYear }: { readonly level: string; readonly schoolYear: string },
): Promise<Plan> {
  try {
    const store = await app.service(remediationRecords).openIfUsed();
    if (!store) return plan;
    const configs = await store.listRecordsOfType('config_classe');
    const classes = new Set(
      configs.filter(({ donnees }) => donnees['niveau'] === level).map(({ classroom_id }) => classroom_id),
    );
    if (classes.size === 0) return plan;
    const sessions = (await store.listRecordsOfType('seance')) as SessionRecord[];
    const held = completedSlotRecords(
      sessions.filter(
        ({ classroom_id, donnees: { date } }) =>
          classes.has(classroom_id) && !!date && schoolYearOfDay(date) === schoolYearOf(schoolYear),
      ),
      plan.week,
    );
    const titles = await Promise.all(held.map((session) => titleOf(store, session)));
    const module = remediationPathOfLevel(level) === 'soutien_cp' ? 'Soutien PNAPAS' : 'Remédiation PNAPAS';
    return held.reduce(
      (filled, session, index) => withSession(filled, session, [module, titles[index]].filter(Boolean).join(' – ')),
      plan,
    );
  } catch (failure) {
    console.warn(failure);
    return plan;
  }
}

const completedSlotRecords = (sessions: readonly SessionRecord[], week: number): readonly SessionRecord[] =>
  oneInEachSlot(sessions)
    .filter(({ donnees }) => donnees.statut === 'effectuee' && donnees.semaine_scolaire === week)
    .toSorted((one, other) => compareTexts(one.id, other.id));

/** Without the name of the module, which stands before it in the journal. */
async function titleOf(records: RecordReader, { donnees }: SessionRecord): Promise<string> {
  const sheet = typeof donnees.fiche_id === 'string' ? await records.getRecord(donnees.fiche_id) : undefined;
  if (sheet) return (textOf(sheet.donnees['titre']) ?? '').trim().replace(/^(REMÉDIATION|SOUTIEN) PNAPAS – /, '');
  const { source } = donnees;
  return source?.type === 'bibliotheque' ? `séance ${source.ordre}` : '';
}

const forRemediation = /remédiation|soutien|renforcement|récupération/i;

/** In the line that the journal keeps free for it, or in one of its own. */
function withSession<Plan extends JournalWeek>(plan: Plan, { donnees }: SessionRecord, text: string): Plan {
  if (!safeParse(donnees.date ?? '')) return plan;
  const name = weekdayNames[weekday(donnees.date!) - 1];
  const mathematics = donnees.discipline === 'mathematiques';
  const column = mathematics ? 'maths' : 'lecture';
  const place = plan.days.findIndex((day) => day.name === name);
  const lines = plan.days[place]?.cells[column] ?? [];
  if (place < 0 || lines.some((line) => line.text === text)) return plan;
  const free = lines.findIndex((line) => forRemediation.test(line.label) && !line.text.trim());
  const filled =
    free < 0
      ? [...lines, { label: mathematics ? 'Mathématiques' : 'Lecture', text }]
      : lines.with(free, { ...lines[free]!, text });
  const days = plan.days.map((day, index) =>
    index === place ? { ...day, cells: { ...day.cells, [column]: filled } } : day,
  );
  return { ...plan, days };
}
