import type { Received } from '../../../api/answerForm';
import type { AttachmentEntry } from '../../../core/directorAnswers';
import { teacherText } from '../classes/classTexts';

export const attachmentTeacherName = ({ nom_enseignant, civilite_enseignant }: Received<AttachmentEntry>): string =>
  teacherText({ enseignant: nom_enseignant, civilite_enseignant });

export const requestsOf = (entries: readonly Received<AttachmentEntry>[]): readonly Received<AttachmentEntry>[] =>
  entries.filter(({ statut }) => statut === 'DEMANDE');

/** The classes in the school, those of one teacher together. */
export function attachedByTeacher(
  entries: readonly Received<AttachmentEntry>[],
): readonly (readonly Received<AttachmentEntry>[])[] {
  const teachers = new Map<string, Received<AttachmentEntry>[]>();
  for (const entry of entries)
    if (entry.statut === 'ACTIF') {
      const teacher = String(entry.enseignant_ref);
      teachers.set(teacher, [...(teachers.get(teacher) ?? []), entry]);
    }
  return [...teachers.values()];
}
