import { isOpenAttachment } from '../../src/core/directorAnswers';
import { isSamePerson, plainWords, sharesName } from '../../src/core/labels';
import { textFrom } from '../../src/features/monthlyReport/content/reportContent';
import type { Data } from '../data/data';
import type { Establishment, Sending } from '../data/direction';
import type { Work } from '../http/route';
import { attachmentsOf } from '../routes/directorAccess';
import { sentTo } from './senders';

/** Whose a personnel sheet is, as far as it tells. */
export interface Person {
  readonly nom?: unknown;
  readonly matricule?: unknown;
}
const numberOf = ({ matricule }: Person) => plainWords(textFrom(matricule)).replaceAll(' ', '');
const nameOf = ({ nom }: Person) => textFrom(nom);

/**
 * The key of the sheet that the caller has sent for a year. A teacher and whoever stands in for her have one account, often
 * on two phones, and each of them has a sheet.
 */
export function ownSheet({ data, account, device }: Work, year: string, person: Person): string | undefined {
  const [own] = [...data.sendings.entries()].filter(([, sheet]) => {
    if (sheet.account !== account || sheet.type !== 'FICHE_PERSONNEL' || sheet.annee_scolaire !== year) return false;
    const numbers = [person, sheet.contenu].map(numberOf);
    if (numbers[0] && numbers[0] === numbers[1]) return true;
    const isFromHere = sheet.telephone === undefined || sheet.telephone === device;
    const names = [nameOf(person), nameOf(sheet.contenu)] as const;
    return (isFromHere && sharesName(...names)) || (!numbers.every(Boolean) && isSamePerson(...names));
  });
  return own?.[0];
}

/** The sheets of others that the caller's account has sent, where the caller is the teacher whom the direction knows. */
export function standIns(work: Work, person: Person): readonly Sending[] {
  const { data, account } = work;
  const isTeacher = attachmentsOf(data, account).some(
    (one) => isOpenAttachment(one) && isSamePerson(one.nom_enseignant, nameOf(person)),
  );
  if (!isTeacher) return [];
  return [...data.sendings.entries()]
    .filter(([, sheet]) => sheet.account === account && sheet.type === 'FICHE_PERSONNEL')
    .filter(([key, { annee_scolaire }]) => ownSheet(work, annee_scolaire, person) !== key)
    .map(([, sheet]) => sheet);
}

/** Those of a school's staff for a year, each person once: who has changed account may have sent one from both. */
export function personnelSheets(data: Data, school: Establishment, year: string): readonly Sending[] {
  const sheets = sentTo(data, school, 'FICHE_PERSONNEL', year);
  const isOfSame = (one: Sending) => (other: Sending) =>
    numberOf(one.contenu) !== '' &&
    numberOf(one.contenu) === numberOf(other.contenu) &&
    sharesName(nameOf(one.contenu), nameOf(other.contenu));
  const last = (same: readonly Sending[]) =>
    same.reduce((latest, one) => (one.envoye_le > latest.envoye_le ? one : latest));
  return sheets.filter((one) => last([...sheets.filter(isOfSame(one)), one]) === one);
}

/** Whose it is: the first version kept one sheet for each account. */
export const refOfSheet = ({ fiche, account }: Sending): string => fiche ?? account;

/** That of the teacher of an attached class, among those of the account: there a name in common is enough. */
export const sheetOfTeacher = (sheets: readonly Sending[], nom: string): Sending | undefined =>
  sheets.find(({ contenu }) => isSamePerson(nameOf(contenu), nom)) ??
  sheets.find(({ contenu }) => sharesName(nameOf(contenu), nom));
