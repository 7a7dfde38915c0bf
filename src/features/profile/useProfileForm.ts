import { useCallback, useMemo, useState } from 'react';
import { useApp } from '../../app';
import { normalizeCivility } from '../../core/civility';
import { useNotifier } from '../../ui/navigator';
import { activeSchool } from '../schools';
import { displayName } from './displayName';
import { teacherProfile, type ProfileTexts } from './teacherProfile';

export interface ProfileFormTexts extends ProfileTexts {
  /** The first name shown on the welcome screen. */
  readonly displayName: string;
}
export type ProfileField = keyof ProfileFormTexts;

/**
 * What the teacher has touched, above what the phone knows. A field that they have not touched follows what arrives late,
 * such as a correction; one that they have is never replaced, and nothing else is written.
 */
export function useProfileForm() {
  const app = useApp();
  const profile = useNotifier(app.service(teacherProfile).current);
  const firstName = useNotifier(app.service(displayName).current);
  const school = useNotifier(app.service(activeSchool).current)?.nom;
  const [edits, setEdits] = useState<Partial<ProfileFormTexts>>({});
  const values = useMemo<ProfileFormTexts>(
    () => ({
      ...profile,
      displayName: firstName ?? '',
      school: school || profile.school,
      schoolYear: profile.schoolYear.trim(),
      classHeld: profile.classHeld.trim(),
      civility: normalizeCivility(profile.civility),
      directorCivility: normalizeCivility(profile.directorCivility),
      adviserCivility: normalizeCivility(profile.adviserCivility),
      inspectorCivility: normalizeCivility(profile.inspectorCivility),
      ...edits,
    }),
    [profile, firstName, school, edits],
  );
  return {
    values,
    edits,
    change: useCallback(
      (field: ProfileField, text: string) => setEdits((before) => ({ ...before, [field]: text })),
      [],
    ),
    clear: useCallback(() => setEdits({}), []),
  };
}

const required: readonly (readonly [ProfileField, string])[] = [
  ['fullName', 'Nom et prénoms'],
  ['school', 'École'],
  ['schoolYear', 'Année scolaire'],
  ['classHeld', 'Classe tenue'],
];
/** The labels of what no document can do without. */
export const missingFields = (values: ProfileFormTexts): string[] =>
  required.filter(([field]) => !values[field].trim()).map(([, label]) => label);
