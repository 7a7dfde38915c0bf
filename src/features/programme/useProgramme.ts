import { useApp } from '../../app';
import type { Level } from '../../core/levels';
import { type Loaded } from '../../ui/states/useLoaded';
import { programmeOfLevel, type LevelProgramme } from './programme';
import { useReference } from './useReference';

/** The programme of a level; no value for one that has none. */
export function useProgramme(level: Level | undefined): Loaded<LevelProgramme | undefined> {
  const app = useApp();
  return useReference(level, (of) => programmeOfLevel(app, of));
}
