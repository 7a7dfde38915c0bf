import { noNewContent } from '../backend/http/content';
import { lessonsOf } from '../backend/sheets/lessons';
import type { App } from '../src/app';
import type { Level } from '../src/core/levels';
import { generatedSheet } from '../src/features/sheetPreparation';

/** For tests: generates a sheet as the form does, for the first lesson of a discipline; answers its identifier. */
export async function generateSheet(app: App, discipline = 'Mathematiques', level: Level = 'CM1'): Promise<string> {
  const { id, title } = lessonsOf(noNewContent, level).find((lesson) => lesson.discipline === discipline)!;
  const choices = { level, discipline, lesson: title, lessonId: id };
  const answer = await generatedSheet(app, { choices, header: { Semaine: '5', Duree: '45 min' } }).load({});
  return answer.data!['fiche_id'] as string;
}
