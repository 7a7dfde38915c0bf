import type { App } from '../../app';
import type { Level } from '../../core/levels';
import { isJsonMap, listIn, textsIn } from '../../data/json';
import { referenceDocuments } from './referenceDocuments';

/** What one discipline works on in one week. */
export interface ProgrammeEntry {
  /** `Semaine 03` */
  readonly semaine: string;
  readonly discipline: string;
  /** The number of sessions. */
  readonly ns: string | null;
  /** A lesson or a textbook's page on each line. */
  readonly contenu: string;
}
export interface LevelProgramme {
  /** The weeks for which the programme says nothing. */
  readonly missingWeeks: readonly string[];
  readonly entries: readonly ProgrammeEntry[];
}

/** The year's programme of a level; nothing for the kindergarten, which has its own. */
export async function programmeOfLevel(app: App, level: Level): Promise<LevelProgramme | undefined> {
  const levels: Readonly<Record<string, unknown>> = await app.service(referenceDocuments).read('programme');
  const found = levels[level];
  if (!isJsonMap(found)) return undefined;
  const { entrees, semaines_manquantes: missing } = found;
  return {
    missingWeeks: textsIn(missing),
    entries: listIn(entrees).filter(isEntry),
  };
}

const isEntry = (entry: unknown): entry is ProgrammeEntry =>
  isJsonMap(entry) && ['semaine', 'discipline', 'contenu'].every((member) => typeof entry[member] === 'string');
