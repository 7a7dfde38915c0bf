import { removeAccents } from '../../core/searchText';
import { valueAt } from '../../core/valueAt';
import { parseLessonContent, weekLabel, type LevelProgramme } from '../programme';

/** The programme of a week as it is printed, by the key of its section. */
export function weekContentsByDiscipline({ entries }: LevelProgramme, week: number): Readonly<Record<string, string>> {
  const label = weekLabel(week);
  return Object.fromEntries(
    entries
      .filter(({ semaine }) => semaine === label)
      .map(({ discipline, contenu }) => {
        const key = disciplineKey(discipline);
        return [key, formatProgrammeContent(key, contenu)];
      }),
  );
}

/** `E.D.H.C.` gives `edhc`, `Sciences et Technologie` `sciencesettechnologie`. */
const disciplineKey = (discipline: string): string => removeAccents(discipline.toLowerCase()).replace(/[.\s]/g, '');

/** What the first two lessons of a week are called, where they have a name. */
const names = {
  lecture: ['Texte 1', 'Texte 2'],
  exploitationdetexte1: ['Vocab', 'Orth'],
  exploitationdetexte2: ['Gram', 'Conj'],
} satisfies Readonly<Record<string, readonly [string, string]>>;

/** The lessons, one a line, then the pages of the textbooks. */
export function formatProgrammeContent(key: string, content: string): string {
  const { lessons, references } = parseLessonContent(content);
  const isDashList = /^[^\S\n]*- /m.test(content);
  const named = isDashList && lessons.length > 1 ? valueAt(names, key) : undefined;
  const lines = lessons.map((item, index) => {
    const name = named?.[index];
    return name ? `${name} : ${item}` : isDashList ? `- ${item}` : item;
  });
  return [...lines, ...references].join('\n');
}
