import type { Received } from '../../api/answerForm';
import type {
  AttachmentsAnswer,
  ClassesAnswer,
  ClassResultsAnswer,
  JournalAnswer,
  JournalsAnswer,
} from '../../core/directorAnswers';

/** Entries that speak of several classes. */
const lists = ['journaux', 'classes', 'rattachements'];

/** Whether a kept entry may hold names that a teacher no longer shares; `shared` has the attachments that do. */
export function mayHoldNames(entry: string, shared: ReadonlySet<string>): boolean {
  const [kind, attachment] = entry.split('|');
  return kind === 'resultats' || kind === 'journal' ? !shared.has(attachment!) : lists.includes(entry);
}

/** Whether it does. What names nobody stays, to be read offline. */
export function holdsNames(entry: string, data: object, shared: ReadonlySet<string>): boolean {
  const isOutdated = (attachment: string | number | undefined) => !shared.has(String(attachment));
  switch (entry.split('|')[0]) {
    case 'resultats':
      return (data as Received<ClassResultsAnswer>).nominatif !== false;
    case 'journal': {
      const { enseignant, registre } = data as Received<JournalAnswer>;
      return !!enseignant || !!registre?.a_surveiller?.length;
    }
    case 'journaux':
      return ((data as Received<JournalsAnswer>).semaines ?? [])
        .flatMap(({ classes = [] }) => classes)
        .some(({ enseignant, rattachement_id }) => !!enseignant && isOutdated(rattachement_id));
    case 'classes':
      return ((data as Received<ClassesAnswer>).classes ?? []).some(
        ({ nominatif_autorise, rattachement_id }) => nominatif_autorise === true && isOutdated(rattachement_id),
      );
    default:
      return ((data as Received<AttachmentsAnswer>).rattachements ?? []).some(
        ({ consentement_valide, statut, id }) => consentement_valide === true && statut === 'ACTIF' && isOutdated(id),
      );
  }
}
