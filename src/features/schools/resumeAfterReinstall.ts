import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { parseLevelFromClassName } from '../../core/levels';
import { preparedSchoolYear } from '../../core/schoolYears';
import { loadSchools } from '../../data/client/schoolData';
import { activeClass } from './activeClass';
import { activeClassOf, listClassEntries, thisYearFirst, type ClassEntry } from './classEntries';
import { classHub } from './classHub';

const doneKey = 'reprise_installation_faite_v1';

/**
 * A phone that was installed anew knows nothing, but the teacher's account does: one of its classes becomes the active
 * one, so that the home screen does not open empty. Once; without network the next start tries again.
 */
export async function resumeAfterReinstall(app: App): Promise<void> {
  const { preferences } = app.platform;
  const active = app.service(activeClass);
  if (preferences.getFlag(doneKey)) return;
  const isNew = () => !active.activeClassNotifier.value && !active.lastLevel();
  if (isNew()) {
    const { value, fromLocalCopy } = await loadSchools(app.api);
    if (fromLocalCopy) return;
    const schools = value.filter(([school]) => school.active !== false).map(([, tree]) => tree);
    const thisYear = preparedSchoolYear(app.platform.clock.today());
    const chosen = chooseResumeClass(thisYearFirst(listClassEntries(schools), thisYear));
    if (chosen && isNew()) {
      await active.setActiveClass(chosen); // unless the teacher has chosen meanwhile
      await app.service(classHub).reread(); // whoever looked for classes before has found none
    }
  }
  await preferences.setFlag(doneKey, true);
}

/** The first class whose level can be read: the tools offer the contents of a level. */
function chooseResumeClass(entries: readonly ClassEntry[]): ActiveClass | undefined {
  for (const entry of entries) {
    const { active, niveau, nom } = entry.record;
    const level = parseLevelFromClassName(niveau) ?? parseLevelFromClassName(nom);
    if (active !== false && level) return { ...activeClassOf(entry), level };
  }
}
