import type { Received } from '../../../api/answerForm';
import type { AttachmentEntry } from '../../../core/directorAnswers';
import { isSamePerson } from '../../../core/labels';
import { classNameOf } from '../../../data/sameClass';
import { teacherText } from '../classes/classTexts';

export const attachmentTeacherName = ({ nom_enseignant, civilite_enseignant }: Received<AttachmentEntry>): string =>
  teacherText({ enseignant: nom_enseignant, civilite_enseignant });

export const requestsOf = (entries: readonly Received<AttachmentEntry>[]): readonly Received<AttachmentEntry>[] =>
  entries.filter(({ statut }) => statut === 'DEMANDE');

/**
 * Whether the teacher who asks has a class of that name in the school: after a change of phone it may be the same one, with
 * another account.
 */
export const isThereAlready = (
  request: Received<AttachmentEntry>,
  entries: readonly Received<AttachmentEntry>[],
): boolean =>
  entries.some(
    (one) =>
      one.statut === 'ACTIF' &&
      one.annee_scolaire === request.annee_scolaire &&
      classNameOf(one.classe ?? '') === classNameOf(request.classe ?? '') &&
      isSamePerson(one.nom_enseignant ?? '', request.nom_enseignant ?? ''),
  );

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
