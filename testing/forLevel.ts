import type { ActiveClass } from '../src/core/activeClass';
import type { Level } from '../src/core/levels';

/** What a screen is given that needs no more of its class than the level; none where it is not known. */
export const forLevel = (level?: Level): { schoolClass: ActiveClass } => ({
  schoolClass: {
    ...{
      schoolId: 'SCH-A',
      classId: 'A',
      name: `${level ?? 'Classe'} A`,
      schoolName: 'EPP A',
      schoolYear: '2026-2027',
    },
    ...(level && { level }),
  },
});
