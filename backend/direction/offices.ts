import { committeeKinds, committees } from '../../src/core/committees';
import type { OfficeMember, OfficesAnswer } from '../../src/core/directorAnswers';
import type { Establishment } from '../data/direction';
import type { Work } from '../http/route';
import { senderTo, sentTo } from './senders';
import { valueAt } from '../../src/core/valueAt';

/**
 * The offices that the leaders of committees sent, the last one of each: it may have passed to a colleague during the year.
 * They name pupils: only where the teacher shares names.
 */
export function committeeOffices({ data }: Work, school: Establishment): OfficesAnswer {
  const { annee_scolaire } = school;
  const order: readonly string[] = committeeKinds;
  const sent = sentTo(data, school, 'BUREAU', annee_scolaire).toSorted((one, other) =>
    one.envoye_le.localeCompare(other.envoye_le),
  );
  const latest = new Map(sent.map((sending) => [sending.activite, sending]));
  return {
    annee_scolaire,
    bureaux: [...latest.values()]
      .map((sending) => ({ ...sending, sender: senderTo(data, school, sending)! }))
      .filter(({ sender }) => sender.named)
      .toSorted((one, other) => order.indexOf(one.activite) - order.indexOf(other.activite))
      .map(({ activite, contenu, envoye_le, sender }) => ({
        libelle: valueAt(committees, activite)?.label ?? activite,
        responsable: [sender.civilite, sender.nom].filter(Boolean).join(' '),
        envoye_le,
        membres: (contenu['membres'] ?? []) as readonly OfficeMember[],
      })),
  };
}
