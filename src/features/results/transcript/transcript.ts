import { compositionNamesForLevel } from '../../../core/evaluations';
import type { SubjectTotal, Transcript } from '../../marks';
import { subjectTotalsOfResults } from '../../reportCards';

type Notes = Pick<Transcript, 'notes'>;

/**
 * The subjects of an evaluation, each with the total on which the class was marked: not those that were taken out before it,
 * unless the pupil has a mark there.
 */
export const subjectsMarkedIn = (
  transcript: Pick<Transcript, 'matieres' | 'baremes' | 'notes'>,
  evaluation: string,
  level: string,
): readonly SubjectTotal[] => {
  const totals = transcript.baremes?.[evaluation];
  return subjectTotalsOfResults(transcript, level).flatMap(({ discipline, bareme }) => {
    const isPart = !totals || Object.hasOwn(totals, discipline) || pupilMarkFor(transcript, evaluation, discipline);
    return isPart ? { discipline, bareme: totals?.[discipline] ?? bareme } : [];
  });
};

/** The mark of a pupil in one subject of an evaluation, with the total on which it was given. */
export function pupilMarkFor({ notes }: Notes, evaluation: string, subject: string) {
  const found = notes.find((mark) => mark.type_evaluation === evaluation && mark.discipline === subject);
  if (typeof found?.note_obtenue !== 'number') return undefined;
  return { value: found.note_obtenue, ...(typeof found.bareme === 'number' && { total: found.bareme }) };
}

const isMarked = ({ notes }: Notes, evaluation: string): boolean =>
  notes.some((mark) => mark.type_evaluation === evaluation && mark.note_obtenue !== null);

/** Marks of subjects that the class has taken out count in no average: there is none to wait for. */
export const awaitsAverage = (transcript: Pick<Transcript, 'notes' | 'resultats'>, evaluation: string): boolean =>
  transcript.resultats.evaluations[evaluation]?.statut !== 'NON_CALCULABLE' && isMarked(transcript, evaluation);

/** Of the class: the pupil may lack its marks. */
export const latestComposition = (
  transcript: Pick<Transcript, 'notes' | 'notes_manquantes'>,
  level: string,
): string | undefined =>
  compositionNamesForLevel(level).findLast(
    (name) => isMarked(transcript, name) || transcript.notes_manquantes?.includes(name),
  );
