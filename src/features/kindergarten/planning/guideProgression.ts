/** The weeks of the guide's own progression, where it has one for a discipline of a section. */
export const guideWeeks = 25;

export const guideProgression = (section: string, discipline: string): ReadonlyMap<string, number> | undefined =>
  section === 'MS' && discipline === 'EPS' ? physicalEducation : undefined;

/** In MS each lesson of physical education takes the place that its equipment and its season ask for. */
const physicalEducation: ReadonlyMap<string, number> = new Map(
  Object.entries({
    r001: [1, 1, 2],
    r002: [2],
    r003: [3, 4, 5],
    r004: [5],
    r013: [6, 7, 8, 9],
    r014: [9],
    r007: [10, 11, 12],
    r008: [12],
    r009: [13, 13, 14, 14],
    r010: [15],
    r005: [16, 17, 18],
    r006: [18],
    r015: [19, 20, 21, 22],
    r016: [22],
    r011: [23, 23, 24, 25],
    r012: [25],
  }).flatMap(([row, weeks]) => weeks.map((week, index) => [`D05-p089-t01-${row}-s0${index + 1}`, week] as const)),
);
