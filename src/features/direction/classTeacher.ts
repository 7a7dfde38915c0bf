import { useMemo } from 'react';
import { useApp, type App } from '../../app';
import { isSamePerson } from '../../core/labels';
import { teacherProfile, type TeacherProfile } from '../../data/teacherProfile';
import { useNotifier } from '../../ui/navigator';
import { useLoaded } from '../../ui/states/useLoaded';
import type { DirectorState } from './directorState';
import { directorStatus } from './directorStatus';

/**
 * Who signs the papers of a class, as the profile names them. Where the teacher has named no director, it is the one of the
 * school that the class belongs to: whoever teaches and directs need not type her own name again. So it is where the
 * director that she has named is that of another school, in which she has a class too.
 */
export const teacherOfClass = async (app: App, classId: string | undefined): Promise<TeacherProfile> =>
  withDirector(app.service(teacherProfile).currentTeacherProfile.value, await keptState(app), classId);

export function useTeacherOfClass(classId: string): TeacherProfile {
  const app = useApp();
  const profile = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  const { value: state } = useLoaded(() => keptState(app), { subject: classId });
  return useMemo(() => withDirector(profile, state, classId), [profile, state, classId]);
}

const keptState = async (app: App) => (await app.service(directorStatus).keptState())?.data;

export function withDirector(
  profile: TeacherProfile,
  { directeur, mes_rattachements = [] }: DirectorState = {},
  classId: string | undefined,
): TeacherProfile {
  const active = mes_rattachements.filter(({ statut }) => statut === 'ACTIF');
  const attached = active.find((one) => one.classroom_id === classId);
  const role = attached ? attached.role : directeur?.role;
  const named = profile.directorName.trim();
  const isNamed = (one: typeof role) => !!one?.nom && isSamePerson(one.nom, named);
  const isElsewhere = attached && !isNamed(role) && active.some((one) => isNamed(one.role));
  return !role?.nom || (named && !isElsewhere)
    ? profile
    : { ...profile, directorName: role.nom, directorCivility: role.civilite ?? '' };
}
