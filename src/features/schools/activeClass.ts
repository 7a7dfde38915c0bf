import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isLevel, type Level } from '../../core/levels';
import { Notifier } from '../../core/notifier';
import { activeClassOf, type ClassEntry } from './classEntries';

const keys = {
  schoolId: 'derniere_classe_school_id',
  classId: 'derniere_classe_id',
  schoolName: 'derniere_classe_nom_ecole',
  name: 'classe_active_nom',
  schoolYear: 'classe_active_annee',
} as const;
const levelKey = 'classe_active_niveau';
/** The level last worked with: it outlives the class. */
const lastLevelKey = 'niveau_actif';

/**
 * The class that the teacher works in, for every tool that is bound to one: `app.service(activeClass).activeClassNotifier`. What
 * changes it answers whether the phone could keep the choice; it holds until the next start in any case.
 */
export const activeClass = ({ platform: { preferences } }: App) => {
  const read = (): ActiveClass | undefined => {
    const text = (key: string) => preferences.getText(key);
    const classId = text(keys.classId);
    if (!classId) return undefined;
    const level = text(levelKey) ?? text(lastLevelKey);
    return {
      schoolId: text(keys.schoolId) ?? '',
      classId,
      name: text(keys.name) ?? level ?? 'Ma classe',
      ...(isLevel(level) && { level }),
      schoolName: text(keys.schoolName) ?? '',
      schoolYear: text(keys.schoolYear) ?? '',
    };
  };
  const activeClassNotifier = new Notifier(read());
  const written = async (writes: Promise<boolean>[]) => (await Promise.all(writes)).every(Boolean);

  const setActiveClass = (chosen: ActiveClass): Promise<boolean> => {
    if (!isSame(chosen, activeClassNotifier.value)) activeClassNotifier.value = chosen;
    const { level } = chosen;
    return written([
      ...fields.map((field) => preferences.setText(keys[field], chosen[field])),
      ...(level
        ? [preferences.setText(levelKey, level), preferences.setText(lastLevelKey, level)]
        : [preferences.remove(levelKey)]),
    ]);
  };
  return {
    activeClassNotifier,
    setActiveClass,
    /** No class is active any more; the level last worked with stays known. */
    clearLastClass(): Promise<boolean> {
      activeClassNotifier.value = undefined;
      return written([...Object.values(keys), levelKey].map((key) => preferences.remove(key)));
    },
    /** The teacher opened or chose this class. */
    rememberLastClass: (entry: ClassEntry): Promise<boolean> => setActiveClass(activeClassOf(entry)),
    /** Once classes have gone, the active one perhaps among them: makes it the active one again, unless another was chosen since. */
    chooseAgain(before: ActiveClass | undefined): () => Promise<void> {
      const next = activeClassNotifier.value?.classId;
      return async () => {
        if (before && activeClassNotifier.value?.classId === next) await setActiveClass(before);
      };
    },
    /** The level last worked with, also while no class is active. */
    lastLevel(): Level | undefined {
      const level = preferences.getText(lastLevelKey)?.trim();
      return isLevel(level) ? level : undefined;
    },
  };
};

const fields = Object.keys(keys) as (keyof typeof keys)[];
const isSame = (one: ActiveClass | undefined, other: ActiveClass | undefined) =>
  [...fields, 'level' as const].every((field) => one?.[field] === other?.[field]);
