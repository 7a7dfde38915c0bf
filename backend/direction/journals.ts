import type { Data } from '../data/data';
import type { Attachment, Journal } from '../data/direction';
import { Refusal } from '../http/refusal';
import type { Work } from '../http/route';
import { attachmentsTo, notAttached, ownEstablishment } from '../routes/directorAccess';

/**
 * A journal belongs to the class, and is named after the attachment under which its week was first sent: a class that is
 * attached again to the same school finds what was sent before, with its visas.
 */
export const journalsOf = (data: Data, { classroom_id, etablissement_id }: Attachment): Journal[] =>
  data.journals.where(({ rattachement_id }) => {
    const sentBy = data.attachments.get(rattachement_id);
    return sentBy?.classroom_id === classroom_id && sentBy.etablissement_id === etablissement_id;
  });

/** What the teacher knows of a week: visas that another school gave hold too. */
export function ownJournal(data: Data, attachment: Attachment, week: number): Journal | undefined {
  const elsewhere = data.attachments
    .where(({ classroom_id }) => classroom_id === attachment.classroom_id)
    .flatMap((one) => journalsOf(data, one))
    .filter(({ statut }) => statut === 'VISE');
  return [...journalsOf(data, attachment), ...elsewhere].find(({ semaine }) => semaine === week);
}

/** Each sending has its own name: a decision holds for the text that was read, and who asks for an earlier one gets the last. */
export const nameOfSending = (first: string, version: number): string => `${seriesOf(first)}~${version}`;
const seriesOf = (id: string): string => id.replace(/~\d+$/, '');

/** The last text of a journal that the caller's school may read. */
export function journalHere(work: Work, id: string): { journal: Journal; attachment: Attachment } {
  const { data } = work;
  const [journal] = data.journals.where((one) => seriesOf(one.id) === seriesOf(id));
  if (!journal) throw new Refusal("Ce journal n'existe plus.", 'JOURNAL_INCONNU');
  const attachment = attachmentsTo(data, ownEstablishment(work).id).find(
    (one) => one.statut === 'ACTIF' && journalsOf(data, one).includes(journal),
  );
  if (!attachment) throw notAttached();
  return { journal, attachment };
}
