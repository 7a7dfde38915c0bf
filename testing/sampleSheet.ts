import { noNewContent } from '../backend/http/content';
import { kindergartenProgramme } from '../backend/sheets/kindergarten';
import { lessonsOf } from '../backend/sheets/lessons';
import type { App } from '../src/app';
import type { Level } from '../src/core/levels';
import { deriveSessionDefaults } from '../src/features/kindergarten/preparing/sheetChoice';
import { generatedSheet } from '../src/features/sheetPreparation';

/** For tests: generates a sheet as the form does, for the first lesson of a discipline; answers its identifier. */
export async function generateSheet(app: App, discipline = 'Mathematiques', level: Level = 'CM1'): Promise<string> {
  const { id, title } = lessonsOf(noNewContent, level).find((lesson) => lesson.discipline === discipline)!;
  const choices = { level, discipline, lesson: title, lessonId: id };
  const answer = await generatedSheet(app, { choices, header: { Semaine: '5', Duree: '45 min' } }).load({});
  return answer.data!['fiche_id'] as string;
}

/** What is asked for a sheet of the first session of the « grande section ». */
export function kindergartenChoice() {
  const programme = kindergartenProgramme(noNewContent);
  const { discipline_code: discipline, seances_explicitement_nommees: sessions } = programme.basesOf('GS')[0]!;
  const seance_id = sessions![0]!.id;
  const chosen = deriveSessionDefaults(programme, 'GS', discipline, seance_id);
  const { lessonId: lecon_id, activityId: activite_id, methodId: methode_id } = chosen;
  return { niveau: 'GS', discipline, seance_id, lecon_id, activite_id, methode_id };
}
