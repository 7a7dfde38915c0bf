/*
 * Keeps a short summary of the active class that can be shown before the class lists are read. It
 * follows both the hub's state and the active class: an entry found in the hub wins and is written
 * to the preferences, otherwise the stored summary stands as long as it is of the active class.
 */
import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { readJsonMap, textOf } from '../../data/json';
import { activeClass } from './activeClass';
import { pupilCountOf, type ClassEntry } from './classEntries';
import { classHub } from './classHub';

/** The active class in a few words, for the first screen: known before any list is read. */
export interface ActiveClassSummary {
  readonly school_id: string;
  readonly classroom_id: string;
  readonly nom: string;
  readonly niveau: string;
  readonly annee: string;
  /** How many pupils. */
  readonly effectif: number;
}
const storedKey = 'accueil_classe_active';

/** As the lists told last; nothing where another class is active since: `app.service(homeClassCard)`. */
export const homeClassCard = (app: App): Notifier<ActiveClassSummary | undefined> => {
  const { preferences } = app.platform;
  const { activeClassNotifier: current } = app.service(activeClass);
  const hub = app.service(classHub).state;
  const read = () => {
    const stored = readSummary(preferences.getText(storedKey));
    // A summary left from another class is not shown, though its text stays in the preferences
    // until a new one replaces it.
    return stored?.classroom_id === current.value?.classId ? stored : undefined;
  };
  const summary = new Notifier(read());
  const follow = () => {
    const entry = hub.value.classes?.entries.find(({ record }) => record.classroom_id === current.value?.classId);
    const next = entry ? summaryOf(entry) : read();
    // Each run builds a new object, so contents are compared as text. This relies on `summaryOf`
    // and `readSummary` listing their fields in the same order.
    if (JSON.stringify(next) === JSON.stringify(summary.value)) return;
    summary.value = next;
    // Only what came from the lists is written; a summary just read from the preferences is there
    // already.
    if (entry) void preferences.setText(storedKey, JSON.stringify(next));
  };
  hub.subscribe(follow);
  current.subscribe(follow);
  follow(); // the lists may have been read before a class was active
  return summary;
};

const summaryOf = (entry: ClassEntry): ActiveClassSummary => ({
  school_id: entry.schoolId,
  classroom_id: entry.record.classroom_id,
  nom: entry.record.nom ?? '',
  niveau: entry.record.niveau ?? '',
  annee: entry.record.annee_scolaire ?? '',
  effectif: pupilCountOf(entry),
});

function readSummary(text: string | undefined): ActiveClassSummary | undefined {
  const { school_id, classroom_id, nom, niveau, annee, effectif } = readJsonMap(text) ?? {};
  // Both ids are required, as the summary is matched to the active class by id; the other fields
  // fall back to an empty text or 0.
  if (typeof school_id !== 'string' || typeof classroom_id !== 'string') return undefined;
  return {
    school_id,
    classroom_id,
    nom: textOf(nom) ?? '',
    niveau: textOf(niveau) ?? '',
    annee: textOf(annee) ?? '',
    effectif: typeof effectif === 'number' ? effectif : 0,
  };
}
