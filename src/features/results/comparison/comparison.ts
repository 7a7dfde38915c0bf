import { compositionNamesForLevel } from '../../../core/evaluations';
import type { Transcript } from '../../marks';
import { pupilMarkFor } from '../transcript/transcript';

export type ComparedResults = Pick<Transcript, 'notes' | 'resultats' | 'rangs_evaluations'> &
  Partial<Pick<Transcript, 'base_moyenne' | 'matieres'>>;

export interface ComparedValue {
  readonly evaluation: string;
  readonly value: number | undefined;
  /** What a mark was given on. */
  readonly total?: number;
}

/** The averages of the pupil in each composition, or the marks in one subject. */
export const comparedValues = (results: ComparedResults, level: string, subject: string | undefined): ComparedValue[] =>
  compositionNamesForLevel(level).map((evaluation) => ({
    evaluation,
    value: results.resultats.evaluations[evaluation]?.valeur ?? undefined,
    ...(subject !== undefined && { value: undefined, ...pupilMarkFor(results, evaluation, subject) }),
  }));

const highest = 170;
const lowest = 2;
/** In pixels; a mark of 0 is still seen. */
export const barHeight = (value: number, maximum: number): number =>
  Math.max(lowest, Math.min(1, Math.max(0, value / maximum)) * highest);
