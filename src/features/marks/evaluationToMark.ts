import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { compositionNamesForLevel, isMonthly } from '../../core/evaluations';
import { begunEvaluation, schoolCalendar } from '../calendar';

/** The evaluation of the last new mark and its day; behind them those of the last one typed since in the sheet of a pupil. */
const typedKey = ({ classId }: ActiveClass) => `saisie_notes_classe_evaluation_${classId}`;

/**
 * In which evaluation the marks of a class are typed: that of the last new one, unless the calendar has begun another after
 * that day. The sheet of a pupil knows no months: after one it opens on the latest composition with marks.
 */
export function evaluationToMark(
  app: App,
  schoolClass: ActiveClass,
  sheet?: { readonly latest: string | undefined },
): string {
  const { level = '', schoolYear } = schoolClass;
  const { clock, preferences } = app.platform;
  const today = clock.today();
  const year = app.service(schoolCalendar).ofYear(schoolYear);
  const begun = year && begunEvaluation(year, level, today);
  const due = begun?.type ?? compositionNamesForLevel(level)[0] ?? '';
  const kept = preferences.getList(typedKey(schoolClass)) ?? [];
  const [typed, day = ''] = sheet && kept[2] ? kept.slice(2) : kept;
  // No day: one still to come, of a phone whose date was wrong, or the evaluation that a former version kept there.
  const since = day <= today ? day : '';
  if (!typed || (begun && begun.date > since)) return due;
  return sheet && isMonthly(typed) ? (sheet.latest ?? due) : typed;
}

/** After each new mark, but for late ones. One that is typed in the sheet of a pupil, who may be a newcomer, moves the next sheet alone. */
export function keepTypedEvaluation(
  { platform: { clock, preferences } }: App,
  schoolClass: ActiveClass,
  evaluation: string,
  { inSheet = false } = {},
): void {
  const key = typedKey(schoolClass);
  const before = preferences.getList(key) ?? [];
  const ofClass = inSheet ? [before[0] ?? '', before[1] ?? ''] : [];
  const now = [...ofClass, evaluation, clock.today()];
  if (now.join() !== before.join()) void preferences.setList(key, now);
}
