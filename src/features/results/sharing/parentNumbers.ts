import { extractPhoneNumbers } from '../../../core/phoneNumbers';

type Contacts = string | null | undefined;

/** Why nothing can be sent to the parent of a pupil; nothing where a number is known. */
export function parentNumberProblem(contacts: Contacts): string | undefined {
  if (extractPhoneNumbers(contacts).length > 0) return undefined;
  return contacts?.trim()
    ? 'Aucun numéro valide dans « Contacts » (10 chiffres attendus, ex. 07 01 02 03 04).'
    : "Aucun numéro de parent : renseignez-le dans « Contacts » de la fiche de l'élève.";
}

/** `+225 07 01 02 03 04`, on one line; numbers of other countries without blanks. */
export const formatParentNumber = (number: string): string =>
  /^225\d{10}$/.test(number)
    ? `+225 ${number.slice(3).match(/../g)!.join(' ')}`.replaceAll(' ', '\u00A0')
    : `+${number}`;

/** What « Partager » does with a transcript. */
export function parentShareHint(contacts: Contacts): string {
  const numbers = extractPhoneNumbers(contacts);
  const [first] = numbers;
  if (first === undefined)
    return "« Partager » envoie le relevé par WhatsApp au parent : renseignez son numéro dans « Contacts » de la fiche de l'élève (10 chiffres).";
  return numbers.length === 1
    ? `« Partager » envoie le relevé par WhatsApp au ${formatParentNumber(first)}.`
    : `« Partager » envoie le relevé par WhatsApp : ${numbers.length} numéros trouvés, vous choisirez lequel.`;
}
