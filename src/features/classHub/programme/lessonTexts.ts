import { parseLessonContent } from '../../programme';

const shortNames: readonly (readonly [pattern: RegExp, name: string])[] = [
  [/orale/, 'Expr. orale'],
  [/expression.*[eé]crite|[eé]crite.*expression/, 'Expr. écrite'],
  [/math/, 'Maths'],
  [/science/, 'Sciences'],
  [/g[eé]ographie/, 'Géographie'],
];

/** A name for a narrow column. */
export function shortDisciplineLabel(discipline: string): string {
  const label = discipline.trim().toLowerCase();
  if (label.includes('exploitation')) return `Exploit. ${/\d/.exec(label)?.[0] ?? ''}`.trim();
  return shortNames.find(([pattern]) => pattern.test(label))?.[1] ?? discipline.trim();
}

/** The first two lessons of an entry, on one line. */
export const lessonLines = (content: string): string => parseLessonContent(content).lessons.slice(0, 2).join(' · ');

const longestChip = 34;
/** The first lesson, in a few words. */
export function lessonChipLabel(content: string): string {
  const label = lessonLines(content).split(' · ')[0]!.split(' : ').at(-1)!;
  return label.length > longestChip ? `${label.slice(0, longestChip - 1).trim()}…` : label;
}
/** What the entries of a week work on, each once. */
export const chipsOf = (entries: readonly { readonly contenu: string }[]): readonly string[] => [
  ...new Set(entries.map(({ contenu }) => lessonChipLabel(contenu)).filter(Boolean)),
];
