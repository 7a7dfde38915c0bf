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
  /** The parts of the year that are published for each level. */
  const published = new Map<string, readonly Timetable[]>();
  /** The teacher's versions for parts of the year that are published no more. */
  const formerOnes = (level: string) => {
    const keys = published.get(level)?.map(personalTimetableKey) ?? [];
    return preferences
      .keys(personalTimetableKey({ niveau: level, variante: '' }))
      .filter((key) => keys.length > 0 && !keys.includes(key))
      .flatMap((key) => {
        const grid = readTimetable(readJsonMap(preferences.getText(key)));
        return grid ? { key, grid } : [];
      });
  };
  /**
   * Where the published parts of the year are others than before, the teacher's own hours go on in the part that holds most
   * of their weeks, and in each that lies mostly in them. Tells whether any did.
   */
  const takeOver = async (level: Level, parts: readonly Timetable[]): Promise<boolean> => {
    const former = formerOnes(level);
    const taken = new Set<string>();
    for (const part of parts) {
      const key = personalTimetableKey(part);
      if (preferences.getText(key) !== undefined) continue;
      const shared = ({ grid }: (typeof former)[number], { variante } = part) => sharedWeeks(grid.variante, variante);
      const [best] = former
        .filter((own) => {
          const isMostOfPart = shared(own) * 2 > sharedWeeks(part.variante, part.variante);
          return shared(own) > 0 && (isMostOfPart || parts.every((other) => shared(own, other) <= shared(own)));
        })
        .toSorted((one, other) => shared(other) - shared(one));
      if (!best) continue;
      if (!(await preferences.setText(key, JSON.stringify({ ...best.grid, variante: part.variante })))) return false;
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
      published.set(level, ofLevel);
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
    /** Back to the official one: no version of former parts takes its place either. */
    async resetPersonalTimetable(timetable: Timetable): Promise<boolean> {
      const gone = [
        personalTimetableKey(timetable),
        ...formerOnes(timetable.niveau)
          .filter(({ grid }) => sharedWeeks(grid.variante, timetable.variante) > 0)
          .map(({ key }) => key),
      ].map((key) => preferences.remove(key));
      changes.value++;
      return (await Promise.all(gone)).every(Boolean);
    },
  };
};
