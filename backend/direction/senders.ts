import type { SendingType } from '../../src/core/sentCategories';
import type { Data } from '../data/data';
import type { Attachment, Establishment, Sending } from '../data/direction';
import { Refusal } from '../http/refusal';
import type { Work } from '../http/route';
import { attachmentsOf, attachmentsTo, establishmentOf, namesShared, yearOfClass } from '../routes/directorAccess';
import { isPresent } from './attachedClasses';

/** What a teacher sends is about one class; a personnel sheet or an office is about the teacher's year in a school. */
interface About {
  readonly annee_scolaire: string;
  readonly classroom_id?: string | undefined;
}

/**
 * To whom it goes: the direction that the class is attached to, as `src/features/direction` names it before it leaves.
 * Directors whose class is attached nowhere send to themselves.
 */
export function receivingSchool(work: Work, about: About): Establishment {
  const { data, account } = work;
  const { annee_scolaire, classroom_id } = about;
  const [attachment] = byClass(data, attachmentsOf(data, account), about).filter(
    (one) => classroom_id || isPresent(data, one),
  );
  const school = attachment ? data.establishments.get(attachment.etablissement_id) : establishmentOf(work);
  if (!school?.active)
    throw new Refusal(
      `Rattachez d'abord votre classe de ${annee_scolaire} à votre établissement : l'envoi est possible dès que la direction l'a confirmée.`,
      'AUCUNE_CLASSE_RATTACHEE',
    );
  return school;
}

/** What names pupils is refused where its receiver could not read it. */
export function requireSharedNames({ data, account }: Work, school: Establishment, about: About): void {
  if (!senderTo(data, school, { ...about, account })?.named)
    throw new Refusal(
      "L'accord de partage avec la direction manque : redonnez-le dans « Espace Directeur », puis renvoyez.",
      'ACCORD_ABSENT',
    );
}

/**
 * Who sent something to a direction: its director, or the teacher of a class in the school. Nothing once that class has left,
 * and no name where the teacher shares none.
 */
export function senderTo(
  data: Data,
  school: Establishment,
  { account, ...about }: About & { readonly account: string },
) {
  if (account === school.account) return { ...school.role, named: true };
  const own = attachmentsTo(data, school.id).filter((one) => one.account === account);
  const attachments = byClass(data, own, about);
  const [latest] = attachments;
  if (!latest) return undefined;
  const { nom_enseignant: nom, civilite } = latest;
  return attachments.every(namesShared) ? { nom, civilite, named: true } : { nom: '', civilite: '', named: false };
}

/** Those in force of the class, or of any class of that year; the last one asked for first. */
const byClass = (data: Data, attachments: readonly Attachment[], { annee_scolaire, classroom_id }: About) =>
  attachments
    .filter(({ statut }) => statut === 'ACTIF')
    .filter((one) => (classroom_id ? one.classroom_id === classroom_id : yearOfClass(data, one) === annee_scolaire))
    .toSorted((one, other) => other.demande_le.localeCompare(one.demande_le));

/** What was sent of one kind for a school year, by those who still belong to the school. */
export const sentTo = (data: Data, school: Establishment, type: SendingType, year: string): readonly Sending[] =>
  data.sendings.where(
    (one) =>
      one.etablissement_id === school.id &&
      one.type === type &&
      one.annee_scolaire === year &&
      senderTo(data, school, one) !== undefined,
  );
