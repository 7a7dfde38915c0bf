/*
 * Keeps the daily selections as one JSON text under a single key. A save reads the whole history,
 * adds to its end and writes everything back, so loads and saves share one queue: otherwise two
 * saves at once could start from the same text and one would be lost. A selection passes the same
 * check before it is written and after it is read.
 */
import type { App } from '../../app';
import { dayOf, type Day } from '../../core/clock';
import { localMomentText } from '../../core/days';
import { inTurn } from '../../core/inTurn';
import { safeParse } from '../../core/safeParse';
import { isJsonMap, readJsonMap } from '../../data/json';
import { areDistinct, readStudyExercise, type StudyExercise } from './studyCollection';

/** The exercises chosen for one day, in the order in which they were chosen. */
export interface DailySelection {
  readonly id: string;
  readonly date: Day;
  /** The moment of the saving, in local time. */
  readonly enregistree_le: string;
  readonly version_banque: string;
  readonly exercices: readonly StudyExercise[];
}

const key = 'etudes_surveillees_cm2_historique_v1';

/**
 * What was studied on each day, kept on this phone only. Where one selection cannot be read, none is given and none is
 * written: the text stays as it is.
 */
export const studyHistory = ({ platform: { clock, texts } }: App) => {
  const alone = inTurn();
  let saved = 0;
  return {
    /** Newest first. */
    loadHistory: (): Promise<readonly DailySelection[]> =>
      alone(async () => readHistory(await texts.read(key)).toReversed()),

    saveSelection: (
      date: Day,
      exercices: readonly StudyExercise[],
      version_banque: string,
    ): Promise<DailySelection> => {
      const now = clock.now();
      // Taken at the call, before the turn comes. The counter tells apart saves of the same
      // millisecond: at time 5 the first two saves get 5000-0 and 5000-1.
      const id = `${now.getTime() * 1000}-${saved++}`;
      return alone(async () => {
        // An invalid selection throws here, before the store is read or written.
        const selection = checked({ id, date, enregistree_le: localMomentText(now), version_banque, exercices });
        // An unreadable history throws at this step, ahead of the write, and that is what keeps
        // the stored text as it was.
        const selections = [...readHistory(await texts.read(key)), selection];
        if (!(await texts.write(key, JSON.stringify({ schema_version: 1, selections }))))
          throw new Error("La sélection n'a pas été enregistrée.");
        return selection;
      });
    },
  };
};

function readHistory(text: string | undefined): readonly DailySelection[] {
  // Just a missing text means an empty history; one that is there must carry version 1 and a list.
  if (text === undefined) return [];
  const stored = readJsonMap(text);
  if (stored?.['schema_version'] !== 1 || !Array.isArray(stored['selections']))
    throw new Error('Historique non reconnu. Aucune donnée ne sera remplacée.');
  const selections = stored['selections'].map(readSelection);
  if (!areDistinct(selections)) throw new Error('Historique contenant des identifiants répétés.');
  return selections;
}

function readSelection(stored: unknown): DailySelection {
  if (!isJsonMap(stored) || !Array.isArray(stored['exercices'])) throw invalid();
  const { id, date, enregistree_le, version_banque } = stored;
  const texts = [id, date, enregistree_le, version_banque];
  if (!texts.every((text) => typeof text === 'string')) throw invalid();
  // The check above has shown that these four are strings, which the compiler can't follow through
  // the array.
  const [identity, day, moment, version] = texts as [string, string, string, string];
  return checked({
    id: identity,
    date: day,
    enregistree_le: moment,
    version_banque: version,
    exercices: stored['exercices'].map(readStudyExercise),
  });
}

function checked(selection: DailySelection): DailySelection {
  // The day must come back unchanged from its parsed form: « 2026-1-5 » is refused, « 2026-10-05 »
  // is kept. A selection also needs at least one exercise, and none twice.
  const day = safeParse(selection.date);
  const { exercices } = selection;
  if (!day || dayOf(day) !== selection.date || exercices.length === 0 || !areDistinct(exercices)) throw invalid();
  return selection;
}

const invalid = () => new Error('Sélection quotidienne invalide.');
