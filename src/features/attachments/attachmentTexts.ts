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

/** In whose name the class is attached. */
const ofTeacher = ({ civilite, nom_enseignant }: OwnAttachment): string =>
  nom_enseignant ? `au nom de ${[civilite, nom_enseignant].filter(Boolean).join(' ')}` : '';

export function attachmentDetail(attachment: OwnAttachment): string {
  const { demande_le, consentement_valide, motif } = attachment;
  const name = ofTeacher(attachment);
  const sharing = `partage nominatif ${consentement_valide ? 'accepté' : 'retiré'}`;
  return [
    `Demande du ${dateTimeLabel(demande_le)}`,
    ...(isOpenAttachment(attachment) ? [...(name ? [name] : []), sharing] : []),
    ...(motif ? [motif] : []),
  ].join(' · ');
}

/** What ends with it; `shared`: on another phone too, which may be that of the teacher for whom somebody stands in. */
export function leavingText(
  attachment: OwnAttachment,
  pastYear: SchoolYear | false | undefined,
  shared: boolean,
): string {
  const name = ofTeacher(attachment);
  const { etablissement } = attachment; // another school may have a class of that name
  return [
    `La direction${etablissement ? ` de « ${etablissement} »` : ''} ne pourra plus consulter ${attachment.classe ?? 'cette classe'}${pastYear ? ` (${pastYear})` : ''}.`,
    ...(shared ? [`Cette classe${name && `, rattachée ${name},`} la quitte aussi sur votre autre téléphone.`] : []),
    "L'historique est conservé.",
  ].join(' ');
}
