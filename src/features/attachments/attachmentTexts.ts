import { isOpenAttachment } from '../../core/directorAnswers';
import type { SchoolYear } from '../../core/schoolYears';
import { dateTimeLabel, type OwnAttachment } from '../direction';
import { valueAt } from '../../core/valueAt';

const labels = {
  DEMANDE: 'En attente de confirmation',
  ACTIF: 'Rattachée',
  REFUSE: 'Refusée',
  ANNULE: 'Annulée',
  REVOQUE: 'Retirée par la direction',
  TERMINE: 'Quittée',
} satisfies Readonly<Record<string, string>>;

/** Last year's class stays attached beside this year's, often of the same name. */
export const attachmentTitle = (
  { classe, etablissement, statut }: OwnAttachment,
  pastYear: SchoolYear | false | undefined,
): string =>
  `${classe ? `${classe}${pastYear ? ` (${pastYear})` : ''} · ` : ''}${etablissement ?? 'Établissement'} — ${valueAt(labels, statut ?? '') ?? statut}`;

export function attachmentDetail(attachment: OwnAttachment): string {
  const { demande_le, consentement_valide, nom_enseignant, civilite, motif } = attachment;
  const name = [civilite, nom_enseignant].filter(Boolean).join(' ');
  const sharing = `partage nominatif ${consentement_valide ? 'accepté' : 'retiré'}`;
  return [
    `Demande du ${dateTimeLabel(demande_le)}`,
    ...(isOpenAttachment(attachment) ? [...(name ? [`au nom de ${name}`] : []), sharing] : []),
    ...(motif ? [motif] : []),
  ].join(' · ');
}
