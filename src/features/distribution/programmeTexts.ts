import { removeAccents } from '../../core/searchText';
import { weekLabel, type LevelProgramme } from '../programme';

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
const names: Readonly<Record<string, readonly [string, string]>> = {
  lecture: ['Texte 1', 'Texte 2'],
  exploitationdetexte1: ['Vocab', 'Orth'],
  exploitationdetexte2: ['Gram', 'Conj'],
};

/** The lessons, one a line, then the pages of the textbooks. */
export function formatProgrammeContent(key: string, content: string): string {
  const { items, references, isDashList } = splitProgrammeContent(content);
  const named = isDashList && items.length > 1 ? names[key] : undefined;
  const lines = items.map((item, index) => {
    const name = named?.[index];
    return name ? `${name} : ${item}` : isDashList ? `- ${item}` : item;
  });
  return [...lines, ...references].join('\n');
}

const reference = /\b(?:LE|MCQ|Livret)\s*p\./i;
const nextReference = /\s+(?=(?:LE|MCQ|Livret)\s*p\.)/i;

function splitProgrammeContent(content: string) {
  const lines = content
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
  const texts: string[] = [];
  for (const line of lines) {
    if (line.startsWith('- ')) texts.push(line.slice(2));
    else texts.push(joined(texts.pop(), line));
  }
  const items: string[] = [];
  const references: string[] = [];
  for (const text of texts) {
    const at = text.search(reference);
    const item = at < 0 ? text : text.slice(0, at);
    if (item) items.push(item);
    if (at >= 0)
      references.push(
        ...text
          .slice(at)
          .split(nextReference)
          .map((part) => part.trim()),
      );
  }
  return { items, references, isDashList: lines.some((line) => line.startsWith('- ')) };
}

/** A word cut at its hyphen goes on without a blank. */
const joined = (text: string | undefined, next: string): string =>
  text === undefined ? next : /[\p{L}\p{N}_]-$/u.test(text) ? text + next : `${text} ${next}`;
