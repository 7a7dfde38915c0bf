import type { Pen } from './pen';

/** What a pupil works on, beside the lesson: 18 by 21 cm, under its title. */
export interface PupilSheet {
  readonly title: string;
  /** The teacher reads it aloud. */
  readonly instruction: string;
  readonly draw: (pen: Pen) => void;
}
