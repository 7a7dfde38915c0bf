import { compositionNamesForLevel } from '../../../core/evaluations';
import type { Transcript } from '../../marks';

type Notes = Pick<Transcript, 'notes'>;

/** The mark of a pupil in one subject of an evaluation. */
export const pupilMarkFor = ({ notes }: Notes, evaluation: string, subject: string): number | undefined =>
  notes.find((mark) => mark.type_evaluation === evaluation && mark.discipline === subject)?.note_obtenue ?? undefined;

export const isMarked = ({ notes }: Notes, evaluation: string): boolean =>
  notes.some((mark) => mark.type_evaluation === evaluation && mark.note_obtenue !== null);

/** The first one with a mark, where the teacher has not chosen yet. */
export function defaultEvaluationType(transcript: Notes, level: string): string {
  const names = compositionNamesForLevel(level);
  return names.find((name) => isMarked(transcript, name)) ?? names[0] ?? '';
}
