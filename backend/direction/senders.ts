import type { SendingType } from '../../src/core/sentCategories';
import type { Data } from '../data/data';
import type { Establishment, Sending } from '../data/direction';
import { attachmentsTo, latestOfYear, namesShared } from '../routes/directorAccess';

/**
 * Who sent something to a direction: its director, or a teacher with a class of that year in the school. Nothing once that
 * class has left, and no name where the teacher shares none.
 */
export function senderTo(
  data: Data,
  school: Establishment,
  { account, annee_scolaire }: Pick<Sending, 'account' | 'annee_scolaire'>,
) {
  if (account === school.account) return { ...school.role, named: true };
  const own = attachmentsTo(data, school.id).filter((one) => one.account === account);
  const attachment = latestOfYear(data, own, annee_scolaire);
  if (!attachment) return undefined;
  const { nom_enseignant: nom, civilite } = attachment;
  return namesShared(attachment) ? { nom, civilite, named: true } : { nom: '', civilite: '', named: false };
}

/** What was sent of one kind for a school year, by those who still belong to the school. */
export const sentTo = (data: Data, school: Establishment, type: SendingType, year: string): readonly Sending[] =>
  data.sendings.where(
    (one) =>
      one.etablissement_id === school.id &&
      one.type === type &&
      one.annee_scolaire === year &&
      senderTo(data, school, one) !== undefined,
  );
