import { isNoBirthDate, isPupilsBirth, parseTypedBirthDate } from '../../src/core/birthDates';
import type { Day } from '../../src/core/clock';
import { formatFullDate } from '../../src/core/days';
import { capitaliseAllCapsName, capitaliseSmallName } from '../../src/core/names';
import { normaliseSearchText } from '../../src/core/searchText';
import { valueAt } from '../../src/core/valueAt';
import type { PupilFields } from '../data/model';
import type { Column } from './columns';
import type { Habits } from './habits';
import type { Cells, Line } from './lines';
import { namesOf } from './names';
import { contactIn, isNoContact, saysNothing, saysYes, sexOf } from './contents';
import type { Cell } from './workbook';

/** What a line says of its pupil, written as the pupil's form writes it, and what of it was not understood. */
export function pupilOf(
  { cells: given, group }: Pick<Line, 'cells' | 'group'>,
  { dayOf, marksRepeatersOnly }: Habits,
  today: Day,
): { readonly fields: PupilFields; readonly unclear: readonly string[] } {
  const cells = withoutDashes(given);
  const text = (column: Column): string => String(cells[column]?.[0] ?? '');
  const [surname, firstNames] = namesOf(cells);
  const sex = sexIn(cells) ?? group;
  const birth = birthIn(cells, dayOf, today);
  const [parents, others] = [
    [cells.nom_parent, cells.parent_et_contact],
    [cells.nom, cells.prenoms, cells.nom_et_prenoms, cells.prenoms_et_nom],
  ].map((columns) => columns.flatMap((column) => column ?? []).map(contactIn));
  const repeats = cells.redoublant ? saysYes(cells.redoublant[0]) : marksRepeatersOnly ? false : undefined;
  const fields: Record<keyof PupilFields, string | number | undefined> = {
    nom: surname.toLocaleUpperCase('fr'),
    // A list in capitals does not say how they are written.
    prenoms: capitaliseSmallName(capitaliseAllCapsName(firstNames)),
    sexe: sex,
    matricule: /[1-9]/.test(text('matricule')) ? text('matricule') : undefined,
    date_naissance: birth.date,
    lieu_naissance: text('lieu_naissance') || birth.place,
    contacts: [
      ...(cells.contacts ?? []).map(contactText),
      ...[...parents!, ...others!].flatMap(({ numbers }) => numbers),
    ].join(' / '),
    nom_parent: [parents!.flatMap(({ name }) => name || []).join(' / '), text('prenoms_parent')]
      .filter(Boolean)
      .join(' '),
    nationalite: text('nationalite') && (isIvorian(text('nationalite')) ? 'IV' : 'ET'),
    sans_extrait: { o: 'OUI', n: 'NON' }[initial(text('sans_extrait'))],
    groupe_eps: text('groupe_eps'),
    conduite: text('conduite'),
    ordre: wholeNumber(text('ordre')),
    scolarite_classe: wholeNumber(text('scolarite_classe')) ?? (repeats === undefined ? undefined : repeats ? 2 : 1),
    scolarite_totale: wholeNumber(text('scolarite_totale')),
    profil_apprenants: undefined, // in no teacher's list
  };
  return {
    fields: Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as PupilFields,
    unclear: [
      ...(/[?\uFFFD]/.test(surname + firstNames) ? ['lettre perdue dans le nom'] : []),
      ...(text('sexe') && !sex ? [`genre « ${text('sexe')} »`] : []),
      ...(birth.date && !isOfPupil(birth.date, today) ? [`date de naissance « ${shownDate(birth.date)} »`] : []),
    ],
  };
}

const withoutDashes = (cells: Cells): Cells =>
  Object.fromEntries(
    Object.entries(cells).map(([column, values]) => [
      column,
      values.filter((value) => !(column === 'contacts' ? isNoContact : saysNothing)(value)),
    ]),
  );

const initial = (text: string): string => normaliseSearchText(text).charAt(0);

function sexIn({ sexe: [written = ''] = [], garcon: [boy] = [], fille: [girl] = [] }: Cells): 'F' | 'M' | undefined {
  const [isBoy, isGirl] = [boy, girl].map((cell) => !['', '0', 'n'].includes(initial(String(cell ?? ''))));
  if (isBoy !== isGirl) return isBoy ? 'M' : 'F';
  // Official forms count boys as 1 and girls as 2.
  return sexOf(written) ?? valueAt({ 1: 'M', 2: 'F' } as const, String(written));
}

/** What names no day stays as it was typed, as in the pupil's form. « 12/03/2016 à Bouaké » tells the place too. */
function birthIn(
  { jour = [], mois = [], annee = [], date_naissance: [cell] = [] }: Cells,
  dayOf: Habits['dayOf'],
  today: Day,
) {
  const typed = cell === undefined ? [...jour, ...mois, ...annee].join(' ') : String(cell).replace(/[ T]00:00.*$/, '');
  // A number has lost its first zero.
  const digits = typeof cell === 'number' ? typed.padStart(typed.length > 6 ? 8 : 6, '0') : typed;
  const day = parseTypedBirthDate(digits, today);
  // A date cell is a number too: 42070 is a day of 2015, 70315 was typed for the 7th of March.
  const counted = typeof cell === 'number' && cell > 10_000 && cell < 80_000 ? dayOf(cell) : undefined;
  if (counted && (isOfPupil(counted, today) || !day)) return { date: counted };
  if (day) return { date: day };
  const [, date = '', place = ''] = /^(.*\d)[\s,]+(?:à |a )?(\p{L}.*)$/iu.exec(typed) ?? [];
  const dated = parseTypedBirthDate(date, today);
  return dated || isNoBirthDate(date, today) ? { date: dated ?? date, place } : { date: typed };
}

const isDay = (text: string): boolean => /^\d{4}-\d\d-\d\d$/.test(text);
const shownDate = (date: string): string => (isDay(date) ? formatFullDate(date) : date);
const isOfPupil = (date: string, today: Day): boolean => isDay(date) && isPupilsBirth(date, today);

/** « Père : 07 08 09 10 11 » stays as it is written. */
function contactText(cell: NonNullable<Cell>): string {
  const { name, numbers } = contactIn(cell);
  return name ? String(cell) : numbers.join(' / ');
}

/** `IV`, `Ivoirienne`, `CI`, `R.C.I.`, `Côte d'Ivoire` */
const isIvorian = (text: string): boolean =>
  /^(i|r?ci$|cotedivoire)/.test(normaliseSearchText(text).replace(/[^a-z]/g, ''));

function wholeNumber(text: string): number | undefined {
  const value = Number(text.replace(/\D+$/, ''));
  return Number.isSafeInteger(value) && value > 0 ? value : undefined;
}
