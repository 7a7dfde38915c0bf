import type { App } from '../../app';
import { isOpenAttachment } from '../../core/directorAnswers';
import { schoolYearOf, type SchoolYear } from '../../core/schoolYears';
import { activeClass, classHub } from '../schools';
import type { DirectorState, OwnAttachment } from './directorState';
import { directorStatus } from './directorStatus';

/** The school that a class belongs to: by its own attachment, never by another class's. */
export interface ClassDirection {
  /** Of the attachment. */
  readonly id: string;
  readonly establishment: string;
  /** Names of pupils leave the phone only with it. */
  readonly sharesNames: boolean;
  /** The weeks of its journal that were sent back. */
  readonly weeksToRevise: readonly number[];
}

/** Nothing where the class is not attached, or its direction has not confirmed it yet. */
export function directionOfClass(state: DirectorState | undefined, classId: string): ClassDirection | undefined {
  const attachment = state?.mes_rattachements?.find((one) => one.classroom_id === classId && one.statut === 'ACTIF');
  return (
    attachment && {
      id: String(attachment.id),
      establishment: attachment.etablissement ?? '',
      sharesNames: attachment.consentement_valide === true,
      weeksToRevise: attachment.semaines_a_revoir ?? [],
    }
  );
}

/** Its request, while the direction has not answered; else whether it is missing, where another class was in a school. */
export function missingDirection(
  { mes_rattachements: all = [] }: DirectorState,
  classId: string,
): { readonly asked?: OwnAttachment } | undefined {
  const open = all.find((one) => one.classroom_id === classId && isOpenAttachment(one));
  if (open) return open.statut === 'DEMANDE' ? { asked: open } : undefined;
  return all.some((one) => one.classroom_id !== classId && wasInSchool(one)) ? {} : undefined;
}
const wasInSchool = ({ statut }: OwnAttachment) => statut === 'ACTIF' || statut === 'TERMINE' || statut === 'REVOQUE';

/**
 * To whom something goes, as its question tells it, and the class by which the backend finds that school. What concerns no
 * one class, but the teacher's year, goes by the class in use or else by the last that was attached.
 */
export async function receivingDirection(
  app: App,
  about: { readonly classId: string } | { readonly schoolYear: SchoolYear },
): Promise<{ readonly direction: string; readonly classId: string | undefined }> {
  const { data: state } = (await app.service(directorStatus).keptState()) ?? {};
  const classId = 'classId' in about ? about.classId : await attachedClassOf(app, state, about.schoolYear);
  const attached = classId === undefined ? undefined : directionOfClass(state, classId);
  const name = attached?.establishment || state?.directeur?.etablissement?.nom;
  return { direction: `la direction de votre établissement${name ? ` « ${name} »` : ''}`, classId };
}

async function attachedClassOf(
  app: App,
  state: DirectorState | undefined,
  year: SchoolYear,
): Promise<string | undefined> {
  const { entries } = await app.service(classHub).classes();
  const active = app.service(activeClass).activeClassNotifier.value?.classId;
  const isOfYear = (id: string | undefined) =>
    entries.some(({ record, schoolYear }) => record.classroom_id === id && schoolYearOf(schoolYear) === year);
  const attached = (state?.mes_rattachements ?? [])
    .filter(({ statut, classroom_id }) => statut === 'ACTIF' && isOfYear(classroom_id))
    .toSorted((one, other) => (other.demande_le ?? '').localeCompare(one.demande_le ?? ''));
  return (attached.find(({ classroom_id }) => classroom_id === active) ?? attached[0])?.classroom_id;
}
