/*
 * Runs withDirector for a teacher with active attachments in two schools, to see when the director
 * typed in her profile gives way to that of the class's school.
 */
import { expect, test } from 'vitest';
import type { TeacherProfile } from '../../data/teacherProfile';
import { withDirector } from './classTeacher';
import type { DirectorState } from './directorState';

const attached = (classroom_id: string, nom: string) => ({ classroom_id, statut: 'ACTIF', role: { nom } }) as const;
/**
 * Without a directeur, an unattached class has no role to fall back on, so the profile stays.
 */
const state = { mes_rattachements: [attached('old', 'KOUASSI Aya'), attached('new', 'BAMBA Rose')] } as DirectorState;

test.each([
  ['', 'new', 'BAMBA Rose'],
  ['Kouassi Aya', 'old', 'Kouassi Aya'],
  ['Kouassi Aya', 'new', 'BAMBA Rose'], // typed in the school that the teacher has left
  ['KONE Ali', 'new', 'KONE Ali'],
  ['Kouassi Aya', 'unattached', 'Kouassi Aya'],
])('where the profile names « %s », the papers of the class « %s » name %s', (directorName, classId, expected) =>
  expect(withDirector({ directorName } as TeacherProfile, state, classId).directorName).toBe(expected),
);
