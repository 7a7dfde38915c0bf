import { isOpenAttachment } from '../../src/core/directorAnswers';
import { dayOf } from '../../src/core/clock';
import { schoolYearOf, preparedSchoolYear, type SchoolYear } from '../../src/core/schoolYears';
import type { Data } from '../data/data';
import type { Attachment, Establishment } from '../data/direction';
import { Refusal } from '../http/refusal';
import type { Work } from '../http/route';

/** What a teacher agrees to when a class is attached. */
export const sharingConditions = {
  version: '2',
  perimetre: [
    'Le nom et la civilité que vous indiquez, la classe et son effectif.',
    'Les noms des élèves, leurs notes, leurs moyennes et leurs rangs.',
    'En maternelle, ce que vous notez en observant chaque enfant.',
    'Les journaux de la semaine et les documents que vous lui envoyez.',
  ],
  exclus: [
    'Les contacts des parents et les photos des élèves.',
    'Vos fiches de préparation et vos documents non envoyés.',
    'Votre compte et vos réglages.',
  ],
};

/**
 * The school that the caller directs, in the school year of the day: its director has nothing to do for it. The year
 * that the request for the role named is kept, and read no more.
 */
export function establishmentOf({ data, account: owner, now }: Work): Establishment | undefined {
  const [establishment] = data.establishments.where((one) => one.account === owner);
  return establishment && { ...establishment, annee_scolaire: preparedSchoolYear(dayOf(now())) };
}

/** The same, for what only a director may do; in another school year where one is named. */
export function ownEstablishment(work: Work, year?: SchoolYear): Establishment {
  const establishment = establishmentOf(work);
  if (!establishment) throw new Refusal("Le rôle Directeur n'est pas actif sur ce compte.", 'ROLE_ABSENT');
  if (!establishment.active) throw new Refusal('Cet établissement est fermé.', 'ETABLISSEMENT_FERME');
  if (year === undefined || year === establishment.annee_scolaire) return establishment;
  return { ...establishment, annee_scolaire: year, classes_declarees: null }; // which were declared for this year
}

export const notAttached = () =>
  new Refusal("Cette classe n'est rattachée à aucun établissement.", 'CLASSE_NON_RATTACHEE');
export const namesNotShared = () =>
  new Refusal("L'enseignant n'a pas accepté le partage nominatif.", 'CONSENTEMENT_ABSENT', 403);

export const attachmentsOf = (data: Data, owner: string): Attachment[] =>
  data.attachments.where((attachment) => attachment.account === owner);
export const attachmentsTo = (data: Data, establishment: string): Attachment[] =>
  data.attachments.where((attachment) => attachment.etablissement_id === establishment);

/** The first version did not name the observations of a kindergarten class: all else that it named is still shared. */
const agreedToNames: readonly (string | null)[] = ['1', sharingConditions.version];

/** Whether the direction may read names, of the teacher and of the pupils. An agreement ends with the attachment. */
export const namesShared = (attachment: Attachment): boolean =>
  isOpenAttachment(attachment) && agreedToNames.includes(attachment.accord);
export const observationsShared = (attachment: Attachment): boolean =>
  namesShared(attachment) && attachment.accord === sharingConditions.version;
/** The teacher agrees to what was shown, never to conditions that came since. */
export function requirePresentConditions(version: string): void {
  if (version !== sharingConditions.version)
    throw new Refusal(
      "Les conditions de partage ont changé : actualisez l'Espace Directeur pour lire les nouvelles.",
      'ACCORD_ANCIEN',
    );
}
export const sharedTeacher = (attachment: Attachment) => ({
  enseignant: namesShared(attachment) ? attachment.nom_enseignant : null,
  civilite_enseignant: namesShared(attachment) ? attachment.civilite : null,
});

/** An attachment to the caller's school. */
export function attachedHere(work: Work, id: string, statut: Attachment['statut'] = 'ACTIF'): Attachment {
  const attachment = work.data.attachments.get(id);
  if (attachment?.etablissement_id !== ownEstablishment(work).id || attachment.statut !== statut) throw notAttached();
  return attachment;
}

/** The caller's own class, in use in a school. */
export function ownActiveAttachment({ data, account: owner }: Work, id: string): Attachment {
  const attachment = attachmentsOf(data, owner).find((one) => one.statut === 'ACTIF' && one.id === id);
  if (!attachment) throw notAttached();
  return attachment;
}

export const yearOfClass = (data: Data, { classroom_id }: Attachment): SchoolYear =>
  schoolYearOf(data.classes.get(classroom_id)?.record.annee_scolaire);
