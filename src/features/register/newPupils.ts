import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { addDays } from '../../core/days';
import { counted } from '../../core/numbers';
import { confirm } from '../../ui/ConfirmDialog';
import { pupilsById, type AttendanceRegister } from '../../data/attendanceRegister';
import { readRegister } from '../calendar';
import { twinsIn } from './classPupils';
import { openedRegisters } from './registerEntry';
import { callOn } from './registerModel';
import { monthMondays } from './registerYear';

/**
 * After an import: asks once, for all who are new in the register, since when they are in the class. Nobody is asked where
 * the register knows it, or where it makes no difference.
 */
export async function askSinceWhen(app: App, schoolClass: ActiveClass): Promise<void> {
  const before = await readRegister(app, schoolClass);
  if (!before?.initialised) return;
  const register = app.service(openedRegisters)(schoolClass);
  await register.load();
  const [firstDay] = monthMondays(register.year.firstMonth) as [string];
  const knownTwins = twinsIn(before.pupils.values());
  const added = [...register.view.value.register.pupils.values()].filter(
    (pupil) => !before.pupils.has(pupil.id) && pupil.entry && pupil.entry > firstDay && knownTwins(pupil).length === 0,
  );
  if (added.length === 0) return;
  const wereThere = await confirm(app.navigator, {
    title: `${counted(added.length, 'élève ajouté')} : dans la classe depuis quand ?`,
    text: "Le registre d'appel les compte à partir de ce jour. « Élèves », dans le registre, corrige la date d'un seul.",
    yes: 'Depuis la rentrée',
    no: "Depuis aujourd'hui",
  });
  if (wereThere) await register.changePupils(added.map((pupil) => ({ ...pupil, entry: undefined })));
}

/**
 * An import is taken back: who came with it was never in the class, unless the list names them again. `before`: the register
 * as it was then; what was validated in it waits for nobody.
 */
export async function forgetNewPupils(
  app: App,
  schoolClass: ActiveClass,
  ids: readonly string[],
  before: AttendanceRegister | undefined,
): Promise<void> {
  const known = await readRegister(app, schoolClass);
  if (!ids.some((id) => known?.pupils.has(id))) return;
  const register = app.service(openedRegisters)(schoolClass);
  await register.load();
  const exit = addDays(app.platform.clock.today(), 1);
  await register.change((now) => {
    const gone = ids
      .flatMap((id) => now.pupils.get(id) ?? [])
      .map((pupil) => ({ ...pupil, exit, double: true as const }));
    const begun = [...now.begunCalls].filter((day) => !before || callOn(before, day) !== 'validé');
    return { ...now, pupils: new Map([...now.pupils, ...pupilsById(gone)]), begunCalls: new Set(begun) };
  });
}
