import type { ActiveClass } from '../../core/activeClass';
import { dayOf } from '../../core/clock';
import { writtenDay } from '../../core/days';
import { plainWords } from '../../core/labels';
import { schoolYearOf, schoolYearOfDay } from '../../core/schoolYears';
import { textOf } from '../../data/json';
import type { ListedSheet } from '../sheetCopies';
import { sheetTypeOf } from './choices/sheetChoices';
import { lessonOf, type SheetFormState } from './form/SheetGeneratorForm';

export const dayOfSheet = ({ entry }: ListedSheet) => writtenDay(textOf(entry['date']) ?? '');

/** `2`, of « Séance 2/4 » */
export const sessionOfSheet = ({ entry }: ListedSheet): string | undefined =>
  /\d+/.exec(textOf(entry['seance']) ?? '')?.[0];

/** The newest sheet that was made this year for the chosen session. */
export function knownSheet(
  state: SheetFormState,
  sheets: readonly ListedSheet[],
  { level, schoolYear }: Pick<ActiveClass, 'level' | 'schoolYear'>,
): ListedSheet | undefined {
  const { choices, lessons } = state;
  const { discipline, lesson = '', session } = choices;
  if (!lesson || !session) return undefined;
  // Some lessons of a year bear the same title.
  const isAlone = lessons.filter(({ title }) => title === lesson).length < 2;
  const week = lessonOf(state)?.week;
  return sheets
    .filter((sheet) => {
      const { entry, generated } = sheet;
      const day = dayOfSheet(sheet) ?? (generated && dayOf(generated));
      return (
        sheet.id !== undefined &&
        sheet.level === level &&
        day !== undefined &&
        schoolYearOfDay(day) === schoolYearOf(schoolYear) &&
        plainWords(sheet.discipline) === plainWords(discipline ?? '') &&
        plainWords(textOf(entry['position']) ?? '') === plainWords(lesson) &&
        sessionOfSheet(sheet) === session &&
        (textOf(entry['type_fiche']) ?? undefined) === sheetTypeOf(choices) &&
        (isAlone || textOf(entry['semaine']) === week)
      );
    })
    .toSorted((one, other) => Number(other.generated) - Number(one.generated))[0];
}
