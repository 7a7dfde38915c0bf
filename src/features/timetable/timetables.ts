import type { App } from '../../app';
import type { Level } from '../../core/levels';
import { Notifier } from '../../core/notifier';
import { readJsonMap } from '../../data/json';
import { writeOver } from '../../data/keptObject';
import { referenceDocuments } from '../programme';
import { readTimetable, sharedWeeks, type Timetable } from './timetable';

const personalTimetableKey = ({ niveau, variante }: Pick<Timetable, 'niveau' | 'variante'>) =>
  `edt_perso_${niveau}_${variante ?? 'unique'}`;

const takenOverText = (level: Level) =>
  `L'emploi du temps officiel du ${level} a changé de périodes : vos propres horaires sont gardés.`;

/**
 * The timetables of the levels: `app.service(timetables)`. A teacher's own version wins over the official one; there is
 * one for each level and part of the year, whatever the class.
 */
export const timetables = (app: App) => {
  const { preferences } = app.platform;
  const changes = new Notifier(0);
  // What was read last: a line stays the same object until it is changed.
  const read = new Map<string, { text: string; timetable: Timetable | undefined }>();

  const own = (grid: Pick<Timetable, 'niveau' | 'variante'>): Timetable | undefined => {
    const key = personalTimetableKey(grid);
    const text = preferences.getText(key);
    if (text === undefined) return undefined;
    let known = read.get(key);
    if (known?.text !== text) read.set(key, (known = { text, timetable: readTimetable(readJsonMap(text)) }));
    return known.timetable;
  };
  /**
   * Where the published parts of the year are others than before, the teacher's own hours go on in the part that holds most
   * of their weeks. Tells whether any did.
   */
  const takeOver = async (level: Level, published: readonly Timetable[]): Promise<boolean> => {
    const keys = published.map(personalTimetableKey);
    const former = preferences
      .keys(personalTimetableKey({ niveau: level, variante: '' }))
      .filter((key) => !keys.includes(key))
      .map((key) => ({ key, grid: readTimetable(readJsonMap(preferences.getText(key))) }));
    const taken = new Set<string>();
    for (const { niveau, variante } of published) {
      const key = personalTimetableKey({ niveau, variante });
      if (preferences.getText(key) !== undefined) continue;
      const shared = (one: (typeof former)[number]) => (one.grid ? sharedWeeks(one.grid.variante, variante) : 0);
      const best = former.toSorted((one, other) => shared(other) - shared(one))[0];
      if (!best || shared(best) === 0) continue;
      if (!(await preferences.setText(key, JSON.stringify({ ...best.grid, variante })))) return false;
      taken.add(best.key);
    }
    for (const key of taken) await preferences.remove(key);
    return taken.size > 0;
  };
  return {
    /** Counts the changes to the teacher's own versions. */
    changes,
    /** One for the whole year, or one for each part of it; none where the level has none. */
    async loadOfficialTimetables(level: Level): Promise<readonly Timetable[]> {
      const grids = await app.service(referenceDocuments).read('emploi_du_temps');
      const ofLevel = grids.map(readTimetable).filter((grid) => grid?.niveau === level) as Timetable[];
      if (await takeOver(level, ofLevel)) app.navigator.showTimedMessage(takenOverText(level));
      return ofLevel;
    },
    own,
    /** In use at once; answers whether the phone could keep it. */
    savePersonalTimetable(timetable: Timetable): Promise<boolean> {
      const key = personalTimetableKey(timetable);
      const write = () => {
        const text = JSON.stringify(timetable);
        read.set(key, { text, timetable });
        const kept = preferences.setText(key, text);
        changes.value++;
        return kept;
      };
      return writeOver(preferences, key, write, (text) => readTimetable(readJsonMap(text)));
    },
    /** Back to the official one. */
    resetPersonalTimetable(timetable: Timetable): Promise<boolean> {
      const gone = preferences.remove(personalTimetableKey(timetable));
      changes.value++;
      return gone;
    },
  };
};
