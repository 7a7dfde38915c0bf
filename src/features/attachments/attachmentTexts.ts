import type { SchoolYear } from '../../core/schoolYears';
import { dateTimeLabel, type OwnAttachment } from '../direction';

const labels: Readonly<Record<string, string>> = {
  DEMANDE: 'En attente de confirmation',
  ACTIF: 'Rattachée',
  REFUSE: 'Refusée',
  ANNULE: 'Annulée',
  REVOQUE: 'Retirée par la direction',
  TERMINE: 'Quittée',
};

/** It is asked for or in force: the teacher may still end it, and decide on what is shared. */
export const isOpen = ({ statut }: OwnAttachment): boolean => statut === 'DEMANDE' || statut === 'ACTIF';

/** Last year's class stays attached beside this year's, often of the same name. */
export const attachmentTitle = (
  { classe, etablissement, statut }: OwnAttachment,
  pastYear: SchoolYear | false | undefined,
): string =>
  `${classe ? `${classe}${pastYear ? ` (${pastYear})` : ''} · ` : ''}${etablissement ?? 'Établissement'} — ${labels[statut ?? ''] ?? statut}`;

export function attachmentDetail(attachment: OwnAttachment): string {
  const { demande_le, consentement_valide, motif } = attachment;
  const sharing = `partage nominatif ${consentement_valide ? 'accepté' : 'retiré'}`;
  return [
    `Demande du ${dateTimeLabel(demande_le)}`,
    ...(isOpen(attachment) ? [sharing] : []),
    ...(motif ? [motif] : []),
  ].join(' · ');
}
