import { useMemo } from 'react';
import { useApp, type App } from '../../app';
import { teacherProfile, type TeacherProfile } from '../../data/teacherProfile';
import { useNotifier } from '../../ui/navigator';
import { useLoaded } from '../../ui/states/useLoaded';
import type { DirectorState } from './directorState';
import { directorStatus } from './directorStatus';

/**
 * Who signs the papers of a class, as the profile names them. Where the teacher has named no director, it is the one of the
 * school that the class belongs to: whoever teaches and directs need not type her own name again.
 */
export async function teacherOfClass(app: App, classId: string | undefined): Promise<TeacherProfile> {
  const role = await directorOfClass(app, classId);
  return withDirector(app.service(teacherProfile).currentTeacherProfile.value, role);
}

export function useTeacherOfClass(classId: string): TeacherProfile {
  const app = useApp();
  const profile = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  const { value: role } = useLoaded(() => directorOfClass(app, classId), { subject: classId });
  return useMemo(() => withDirector(profile, role), [profile, role]);
}

const directorOfClass = async (app: App, classId: string | undefined) =>
  roleIn((await app.service(directorStatus).keptState())?.data, classId);

function roleIn({ directeur, mes_rattachements = [] }: DirectorState = {}, classId: string | undefined) {
  const attached = mes_rattachements.find((one) => one.classroom_id === classId && one.statut === 'ACTIF');
  return attached ? attached.role : directeur?.role;
}

const withDirector = (profile: TeacherProfile, role: ReturnType<typeof roleIn>): TeacherProfile =>
  profile.directorName.trim() || !role?.nom
    ? profile
    : { ...profile, directorName: role.nom, directorCivility: role.civilite ?? '' };
