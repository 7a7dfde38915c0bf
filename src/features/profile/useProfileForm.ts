import { useCallback, useMemo, useState } from 'react';
import { useApp } from '../../app';
import { normalizeCivility } from '../../core/civility';
import { possibleDay } from '../../core/clock';
import { preparedSchoolYear } from '../../core/schoolYears';
import { BegunWork } from '../../data/begunWork';
import { useNotifier } from '../../ui/navigator';
import { useBegunWork } from '../../ui/useBegunWork';
import { activeSchool } from '../schools';
import { displayName } from './displayName';
import { teacherProfile, type ProfileTexts } from '../../data/teacherProfile';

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
  const profile = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  const firstName = useNotifier(app.service(displayName).current);
  const schools = app.service(activeSchool);
  const active = useNotifier(schools.current)?.nom;
  const school = schools.awaitedName ?? active;
  const [begun] = useState(() => new BegunWork(app.platform, 'profil_commence'));
  const [edits, setEdits] = useState<Partial<ProfileFormTexts>>(() => begun.readTexts() ?? {});
  // The camera needs the phone's memory, and the application may have to begin anew after a photo.
  useBegunWork(begun, Object.keys(edits).length > 0 && edits);
  const values = useMemo<ProfileFormTexts>(
    () => ({
      ...profile,
      displayName: firstName ?? app.service(displayName).proposed(edits.fullName ?? profile.fullName),
      school: school || profile.school,
      schoolYear: profile.schoolYear.trim() || preparedSchoolYear(possibleDay(app.platform.clock.today())),
      classHeld: profile.classHeld.trim(),
      civility: normalizeCivility(profile.civility),
      directorCivility: normalizeCivility(profile.directorCivility),
      adviserCivility: normalizeCivility(profile.adviserCivility),
      inspectorCivility: normalizeCivility(profile.inspectorCivility),
      ...edits,
    }),
    [app, profile, firstName, school, edits],
  );
  return {
    values,
    edits,
    begun,
    change: useCallback(
      (field: ProfileField, text: string) => setEdits((before) => ({ ...before, [field]: text })),
      [],
    ),
    /** They are saved: the screen may be gone before an effect tells so. */
    clear: useCallback(() => {
      setEdits({});
      begun.forget();
    }, [begun]),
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
export const isRequired = (field: ProfileField): boolean => required.some(([known]) => known === field);
