import { drawnIn, linesFor } from '../../core/answerRoom';
import type { Day } from '../../core/clock';
import { formatShortDate } from '../../core/days';
import type { StudyExercise } from './studyCollection';

export interface StudyDocument {
  readonly date: Day;
  readonly exercises: readonly StudyExercise[];
  /** The teacher's sheet; the pupils' one holds no answer. */
  readonly answerKey: boolean;
}
export interface StudyLine {
  readonly text: string;
  /** The title, and the first line of each exercise. */
  readonly bold: boolean;
  /** On the same page as the next line: an exercise is not divided. */
  readonly withNext: boolean;
}

export const studyTitle = ({ answerKey }: StudyDocument): string =>
  answerKey ? 'Corrigé des études surveillées CM2' : 'Études surveillées CM2';

export const studyFileName = ({ date, answerKey }: StudyDocument, extension: 'pdf' | 'docx'): string =>
  `Etudes_CM2_${date}_${answerKey ? 'corrige' : 'sujet'}.${extension}`;

/** PDF and Word say the same, line by line. */
export function studyLines(document: StudyDocument): readonly StudyLine[] {
  const { date, exercises, answerKey } = document;
  const plain = (text: string, withNext = false): StudyLine => ({ text, bold: false, withNext });
  const strong = (text: string): StudyLine => ({ text, bold: true, withNext: true });
  return [
    strong(studyTitle(document)),
    plain(`Date : ${formatShortDate(date)}`),
    ...(answerKey ? [] : [plain(`Nom et prénoms : ${'_'.repeat(35)}`)]),
    ...exercises.flatMap((exercise, index) => [
      strong(`Exercice ${index + 1} — ${exercise.discipline}`),
      plain(`Semaine ${exercise.semaine_reference} — ${exercise.lecon}`, true),
      plain(unbrokenNumbers(exercise.enonce), true),
      plain(unbrokenNumbers(exercise.consigne), true),
      ...(answerKey
        ? [plain(`Réponse : ${unbrokenNumbers(exercise.corrige)}`)]
        : roomFor(exercise).map((text, place, { length }) => plain(text, place < length - 1))),
    ]),
  ];
}

/** A short answer stands beside the word, a longer one has as many lines as it takes. */
function roomFor({ enonce, consigne, corrige }: StudyExercise): readonly string[] {
  const lines = linesFor([corrige]);
  const drawing = drawnIn(`${enonce} ${consigne}`) ? ['Fais le dessin au dos de la feuille.'] : [];
  if (lines < 2) return [...drawing, `Réponse : ${'_'.repeat(50)}`];
  return [...drawing, 'Réponse :', ...Array<string>(lines).fill('…'.repeat(43))];
}

/** « 12 500 » stays on one line. */
const unbrokenNumbers = (text: string): string => text.replace(/(?<=\d) (?=\d{3}(?!\d))/g, '\u00A0');
