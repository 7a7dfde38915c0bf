import type { Signatory } from '../../documents/signatories';

/** What every document of results says of the class and of those who answer for it. */
export interface ResultsHead {
  readonly schoolName: string;
  readonly locality: string;
  /** The pedagogical sector; empty where the profile has none. */
  readonly sector: string;
  readonly className: string;
  readonly level: string;
  readonly schoolYear: string;
  /** Averages are out of it. */
  readonly base: number;
  readonly teacher: string;
  readonly director: string;
  /** Whom the teacher chose, which may be nobody; without a choice, the teacher and the director. */
  readonly signatories?: readonly Signatory[];
  /** Why a later document may have other marks. */
  readonly notice?: string;
}

/** `2026 - 2027`, however its years are joined. */
export const spacedYear = (schoolYear: string): string => schoolYear.replace(/(?<!\s)\s*[-–]\s*/g, ' - ');
