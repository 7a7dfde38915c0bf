import type { SchoolRecord } from '../../data/records';
import { schoolsMatchingName } from './schoolNames';

/** The school that the teacher works in; these three members are also how it is kept. */
export interface ActiveSchool {
  readonly school_id: string;
  readonly nom: string;
  readonly annee_scolaire: string;
}
export const activeSchoolFromJson = ({ school_id, nom, annee_scolaire }: SchoolRecord): ActiveSchool => ({
  school_id,
  nom: nom ?? '',
  annee_scolaire: annee_scolaire ?? '',
});

export interface Situation {
  /** Every school of the teacher. */
  readonly schools: readonly SchoolRecord[];
  readonly current: ActiveSchool | undefined;
  /** The backend's choice; nothing where it has none, was not asked, or waits for the phone's. */
  readonly chosenThere: string | undefined;
  /** The school named in the teacher's profile. */
  readonly profileSchool: string;
  /** That of the class last worked with. */
  readonly ofClass?: string | undefined;
}
/** The school stays, or follows what the backend knows; or the profile tells which to take, or to create. */
export type Settled =
  | { readonly keep: ActiveSchool | undefined }
  | { readonly activate: string }
  | { readonly create: string };

export function reconcileSchool({ schools, current, chosenThere, profileSchool, ofClass }: Situation): Settled {
  const find = (id: string | undefined) => schools.find((school) => school.school_id === id);
  const listed = find(chosenThere) ?? find(current?.school_id);
  if (listed) return { keep: activeSchoolFromJson(listed) };
  if (current && schools.length === 0) return { keep: current };

  const name = profileSchool.trim();
  const candidates = name ? schoolsMatchingName(schools, name) : schools;
  if (candidates.length === 1) return { activate: candidates[0]!.school_id };
  // It was put away: documents must not go on bearing its name.
  if (current) return { activate: (find(ofClass) ?? schools[0]!).school_id };
  if (name && schools.length === 0) return { create: name };
  return { keep: undefined };
}
