import type { ClassStatistics, EvaluationResults, PupilEntry, Transcript } from '../../core/classResults';
import type { PupilFields } from '../../data/records';
import type { PupilOrder } from './resultTexts';
import type { ResultsHead } from './resultsHead';

/** The year of one pupil. */
export interface TranscriptDocument {
  readonly head: ResultsHead;
  readonly pupil: PupilFields;
  readonly transcript: Transcript;
}

/** The whole class in one evaluation. */
export interface EvaluationDocument {
  readonly head: ResultsHead;
  readonly results: EvaluationResults;
  readonly order: PupilOrder;
}

/** One pupil in one evaluation. */
export interface PupilResultDocument {
  readonly head: ResultsHead;
  readonly results: EvaluationResults;
  readonly pupilId: string;
  readonly photo?: Uint8Array;
}

/** The whole class over the year. */
export interface SynthesisDocument {
  readonly head: ResultsHead;
  readonly statistics: ClassStatistics;
  /** In alphabetical order. */
  readonly pupils: readonly PupilEntry[];
  readonly order: PupilOrder;
}

export type CardsPerSheet = 1 | 2 | 4;

/** The transcripts of a whole class, to be cut out where several stand on a sheet. */
export interface ReportCardsDocument {
  readonly head: ResultsHead;
  readonly cards: readonly Omit<TranscriptDocument, 'head'>[];
  readonly perSheet: CardsPerSheet;
}
