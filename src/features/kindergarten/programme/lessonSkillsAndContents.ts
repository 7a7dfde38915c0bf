import type { Lesson } from './programme';
import { cellText } from './sourceText';

/** What the pupils learn in a lesson: each skill with its content, once. */
export const lessonSkillsAndContents = (lesson: Lesson): string[] => [
  ...new Set(skillRows(lesson).map(([skill, content]) => `${skill} ${content}`.trim())),
];

/** Line by line, as the tables of the programme have them. */
export function skillRows(lesson: Lesson): [skill: string, content: string][] {
  const columns = new Map(
    (lesson.attendus_colonnes_logiques ?? []).flatMap(({ reference, colonnes_tableau_extrait: given }) =>
      given ? [[String(reference?.tableau_id), [columnOf(given.habiletes, 0), columnOf(given.contenus, 1)]]] : [],
    ) as [string, [number, number]][],
  );
  const rows: [string, string][] = [];
  for (const table of lesson.habiletes_contenus ?? []) {
    const [skillColumn, contentColumn] = columns.get(String(table.tableau_id)) ?? [0, 1];
    let content = '';
    for (const row of table.lignes_source ?? []) {
      if (row.length <= skillColumn) continue;
      const skill = cellText(row[skillColumn]);
      if (skill.toLowerCase().startsWith('habilet')) continue; // the table's own heading
      // a cell left empty continues the one above it
      content = cellText(row[contentColumn]) || content;
      if (skill) rows.push([skill, content]);
    }
  }
  return rows;
}

const columnOf = (value: unknown, otherwise: number): number =>
  /^\s*\d+\s*$/.test(String(value)) ? Number(value) : otherwise;
