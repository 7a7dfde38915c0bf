/*
 * Loads a class's marks, school and teacher, refuses what a document cannot do without, and shapes
 * the rest for the builders of PDF and Word. The pupils are sorted once, and the same list goes to
 * the calculator and to the caller, so that results and names keep one order. What is missing ends
 * in an error with a text for the teacher, before a builder is called.
 */
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { AppError } from '../../../core/errors';
import { averageBase } from '../../../core/evaluations';
import { isPrimaryLevel } from '../../../core/levels';
import type { PupilRecord } from '../../../data/records';
import type { Signatory } from '../../../documents/signatories';
import { account } from '../../account';
import { classCalculator, classDataForDocument, type ResultsRequest } from '../../marks';
import { teacherOfClass } from '../../direction';
import { sortPupilsByName } from '../../../data/pupilOrder';
import type { ResultsHead } from '../resultsHead';

export interface PrintableClass {
  readonly head: ResultsHead;
  /** In the official order. */
  readonly pupils: readonly PupilRecord[];
  /**
   * Without the nothing that `classCalculator` may give: that case has thrown before.
   */
  readonly calculator: NonNullable<ReturnType<typeof classCalculator>>;
  /** Why the document may differ from a later one. */
  readonly notice: string | undefined;
}

/** All that a class's documents are made from on this phone. */
export async function printableClass(
  app: App,
  place: ActiveClass,
  request: ResultsRequest,
  /** How old its marks may be; nothing where they have just come. */
  age: number | undefined,
  signatories?: readonly Signatory[],
): Promise<PrintableClass> {
  // Where no other phone can have changed the marks, their age does not matter and no limit is
  // passed on.
  const accepted = app.service(account).hasOtherPhones() ? age : undefined;
  const { marks, school, schoolClass, ...data } = await classDataForDocument(app, place, request, accepted);
  // Comes before the level is used for the base of the averages and for the head.
  if (!isPrimaryLevel(marks.niveau)) throw new AppError('Le niveau de cette classe est manquant ou inconnu.');
  // A name of nothing but spaces becomes empty and counts as missing below. The cast is needed
  // since `map` on an array does not keep its length in the type.
  const [schoolName, className, schoolYear] = [school.nom, schoolClass.nom, place.schoolYear].map(
    (text) => text?.trim() ?? '',
  ) as [string, string, string];
  if (!schoolName || !className || !schoolYear)
    throw new AppError("L'école, la classe ou l'année scolaire manque sur ce téléphone.");
  const pupils = sortPupilsByName(marks.eleves);
  // Gets the sorted pupils in place of those in `marks`.
  const calculator = classCalculator({ ...marks, eleves: pupils }, app.platform.clock.today());
  if (!calculator) throw unusableMarks();
  const teacher = await teacherOfClass(app, place.classId);
  return {
    pupils,
    calculator,
    notice: data.notice,
    head: {
      schoolName,
      locality: school.localite?.trim() ?? '',
      sector: teacher.pedagogicalSector.trim(),
      className,
      level: marks.niveau,
      schoolYear,
      base: averageBase(marks.niveau, marks.baremes_personnalises),
      teacher: teacher.fullName,
      director: teacher.directorName,
      ...(data.printedNotice && { notice: data.printedNotice }),
      ...(signatories && { signatories }),
    },
  };
}

/**
 * A function, so that each throw has an error of its own with its own stack.
 */
export const unusableMarks = (): AppError =>
  new AppError('Les notes ne permettent pas de préparer ce document. Vérifiez la classe et les notes saisies.');
