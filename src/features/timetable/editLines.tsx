import { dequal } from 'dequal/lite';
import type { App } from '../../app';
import { RuleError } from '../../core/errors';
import { withLineMoved } from './moveLine';
import { withRecreationTimes } from './recreation';
import type { ClassDayKey, Timetable, TimetableLine } from './timetable';
import { timetables } from './timetables';

type Lines = readonly TimetableLine[];

/** Changes a day in the teacher's own version, which the first change makes. */
function changeDay(app: App, timetable: Timetable, day: ClassDayKey, change: (lines: Lines) => Lines): void {
  const service = app.service(timetables);
  const current = service.own(timetable) ?? timetable;
  const kept = service.savePersonalTimetable({
    ...current,
    jours: { ...current.jours, [day]: change(current.jours[day] ?? []) },
  });
  void kept.then((done) => done || app.navigator.showTimedMessage(notKept));
}
const notKept =
  "L'emploi du temps n'a pas pu être enregistré sur le téléphone. Libérez de l'espace, puis refaites la modification.";

/** Asks for a line and puts it in the place of `line`, or at the end of the day. */
export async function editLine(app: App, timetable: Timetable, day: ClassDayKey, line?: TimetableLine): Promise<void> {
  const { LineDialog } = await import('./LineDialog');
  const typed = await app.navigator.show<TimetableLine | false>(<LineDialog line={line} />);
  if (!typed) return;
  changeDay(app, timetable, day, (lines) => {
    const index = line ? lines.indexOf(line) : -1;
    return index < 0 ? [...lines, typed] : lines.with(index, typed);
  });
}

/** How a day is now, and what puts it back as it was before it is changed, the official timetable included. */
function keptDay(app: App, timetable: Timetable, day: ClassDayKey) {
  const service = app.service(timetables);
  const wasOwn = service.own(timetable) !== undefined;
  const linesNow = () => (service.own(timetable) ?? timetable).jours[day];
  const before = linesNow() ?? [];
  const putBack = () => {
    changeDay(app, timetable, day, () => before);
    // it was the official one, and is again unless another day was changed
    if (!wasOwn && dequal(service.own(timetable), timetable)) return service.resetPersonalTimetable(timetable);
  };
  return { linesNow, putBack };
}

export function deleteLine(app: App, timetable: Timetable, day: ClassDayKey, index: number): void {
  const line = timetable.jours[day]?.[index];
  if (!line) return;
  const { linesNow, putBack } = keptDay(app, timetable, day);
  changeDay(app, timetable, day, (lines) => withRecreationTimes(lines).toSpliced(index, 1));
  const after = linesNow();
  const run = () => {
    if (linesNow() === after) return putBack();
    // Where the official timetable is back in between, the line is back with it.
    if (!linesNow()?.includes(line)) changeDay(app, timetable, day, (lines) => lines.toSpliced(index, 0, line));
  };
  app.navigator.showTimedMessage('Ligne supprimée', {
    label: 'Annuler',
    run,
    several: (count) => `${count} lignes supprimées`,
  });
}

/** `to`: the place of the line once it has moved. */
export function reorderLines(app: App, timetable: Timetable, day: ClassDayKey, from: number, to: number): void {
  const { linesNow, putBack } = keptDay(app, timetable, day);
  changeDay(app, timetable, day, (lines) => withLineMoved(lines, from, to));
  const after = linesNow();
  const run = () => {
    if (linesNow() !== after) throw new RuleError('Cette journée a changé depuis : déplacez la ligne vous-même.');
    return putBack();
  };
  app.navigator.showTimedMessage('Ligne déplacée', {
    label: 'Annuler',
    run,
    undone: 'Ligne remise à sa place.',
    several: (count) => `${count} déplacements`,
  });
}
