import { isPrimaryLevel } from '../../../core/levels';
import type { LessonChoice } from '../choices/lookUps';
import type { SheetChoices } from '../choices/sheetChoices';

/** A discipline of the remediation module. */
export type PnapasDiscipline = 'mathematiques' | 'lecture' | 'lecture_ecriture';

/** What the remediation module teaches of the chosen subject. */
export function pnapasDiscipline({
  level,
  discipline = '',
  subSubject = '',
}: SheetChoices): PnapasDiscipline | undefined {
  if (!isPrimaryLevel(level)) return undefined;
  if (/^math/i.test(discipline)) return 'mathematiques';
  if (!/^fran/i.test(discipline)) return undefined;
  const isPreparatory = level.startsWith('CP');
  const subject = subSubject.toLowerCase();
  if (subject === 'lecture') return isPreparatory ? 'lecture_ecriture' : 'lecture';
  return isPreparatory && subject === 'ecriture' ? 'lecture_ecriture' : undefined;
}

export const pnapasLabel = (level: string): string =>
  level.startsWith('CP') ? 'Soutien PNAPAS' : 'Remédiation PNAPAS';

const evaluation =
  /^\s*(é|e)valuation|^\s*activit(é|e)s? d.(é|e)valuation|^\s*situation d.(é|e)valuation|^\s*r(é|e)vision|^\s*bilans?\b/i;
const remediation = /^\s*r(é|e)m(é|e)diation|^\s*situation-probl(è|e)me/i;

/** Behind which lessons remediation is offered: after each run of evaluations, or at the end where there is none. */
export function placesOfRemediation(lessons: readonly LessonChoice[]): readonly number[] {
  const places: number[] = [];
  let isRunning = false;
  lessons.forEach(({ title }, index) => {
    const opens = evaluation.test(title);
    if (isRunning && !opens && !remediation.test(title)) places.push(index - 1);
    isRunning = opens || (isRunning && remediation.test(title));
  });
  if (isRunning || (places.length === 0 && lessons.length > 0)) places.push(lessons.length - 1);
  return places;
}
