import type { ActiveClass } from '../../../core/activeClass';
import type { PupilRecord } from '../../../data/records';
import type { Transcript } from '../../marks';

/** What the parts of the transcript's screen draw. */
export interface TranscriptOf {
  readonly schoolClass: ActiveClass;
  readonly transcript: Transcript;
  readonly pupil: PupilRecord;
  /** The phone lacks marks of the class: none shown is not none entered. */
  readonly lacksMarks: boolean;
}
