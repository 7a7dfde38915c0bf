import { teacherText } from '../classes/classTexts';

/** A teacher's class in the school, or the request for it, as its director sees it. */
export interface AttachmentEntry {
  readonly id: string | number;
  readonly statut: string;
  readonly enseignant_ref?: string | number;
  readonly nom_enseignant?: string | null;
  readonly civilite_enseignant?: string | null;
  readonly classe?: string | null;
  readonly niveau?: string | null;
  readonly effectif?: number;
  readonly demande_le?: string;
  readonly decide_le?: string | null;
  readonly consentement_valide?: boolean;
}

export const attachmentTeacherName = ({ nom_enseignant, civilite_enseignant }: AttachmentEntry): string =>
  teacherText({ enseignant: nom_enseignant, civilite_enseignant });

export const requestsOf = (entries: readonly AttachmentEntry[]): readonly AttachmentEntry[] =>
  entries.filter(({ statut }) => statut === 'DEMANDE');

/** The classes in the school, those of one teacher together. */
export function attachedByTeacher(entries: readonly AttachmentEntry[]): readonly (readonly AttachmentEntry[])[] {
  const teachers = new Map<string, AttachmentEntry[]>();
  for (const entry of entries)
    if (entry.statut === 'ACTIF') {
      const teacher = String(entry.enseignant_ref);
      teachers.set(teacher, [...(teachers.get(teacher) ?? []), entry]);
    }
  return [...teachers.values()];
}
