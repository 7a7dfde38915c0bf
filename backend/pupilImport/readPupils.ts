import { parseTypedBirthDate } from '../../src/core/birthDates';
import type { Day } from '../../src/core/clock';
import { normaliseSearchText } from '../../src/core/searchText';
import type { PupilFields } from '../data/model';
import { Refusal } from '../http/refusal';
import { columnOf, type Column } from './columns';
import type { Cell, Sheet } from './workbook';

export interface ReadPupils {
  readonly pupils: readonly PupilFields[];
  /** Lines that hold something, but no pupil's whole name. */
  readonly faults: number;
}
/** No class is so large: such a file holds a whole school, or something else. */
export const mostPupils = 200;

export function readPupils(sheets: readonly Sheet[], sheetName: string | null, today: Day): ReadPupils {
  const found = sheets
    .filter(({ name }) => sheetName === null || name === sheetName)
    .flatMap((sheet) => tableOf(sheet) ?? [])[0];
  if (!found)
    throw new Refusal(
      'Aucune colonne « Nom » et « Prénoms » dans ce fichier. Recopiez la liste dans le modèle Excel, puis réessayez.',
    );
  const { sheet, titles, lines } = found;
  const pupils = lines
    .map((line) =>
      Object.fromEntries(
        titles.flatMap((title, index) => (title && line[index] !== undefined ? [[title, line[index]]] : [])),
      ),
    )
    .map((cells: Cells) => pupilOf(cells, sheet, today))
    // Some templates number empty lines in advance.
    .filter((pupil) => Object.keys(pupil).some((field) => field !== 'ordre'));
  if (pupils.length === 0) throw new Refusal('Ce fichier ne contient aucun élève.');
  if (pupils.length > mostPupils)
    throw new Refusal(
      `Ce fichier contient ${pupils.length} lignes. Gardez seulement les élèves de la classe (${mostPupils} au plus).`,
    );
  const named = pupils.filter(({ nom, prenoms }) => nom && prenoms);
  return { pupils: named, faults: pupils.length - named.length };
}

type Cells = { readonly [column in Column]?: Cell };

/** The first line that names its columns, and what stands below it. */
function tableOf(sheet: Sheet) {
  for (const [index, row] of sheet.rows.slice(0, 30).entries()) {
    const titles = row.map((cell) => (typeof cell === 'string' ? columnOf(cell) : undefined));
    if (titles.includes('nom_et_prenoms') || (titles.includes('nom') && titles.includes('prenoms')))
      return { sheet, titles, lines: sheet.rows.slice(index + 1) };
  }
}

function pupilOf(cells: Cells, sheet: Sheet, today: Day): PupilFields {
  const text = (column: Column) => String(cells[column] ?? '').replace(/\s+/g, ' ');
  const [nom, prenoms] = cells.nom_et_prenoms ? splitName(text('nom_et_prenoms')) : [text('nom'), text('prenoms')];
  const fields: { [field in keyof PupilFields]: string | number | undefined } = {
    nom: nom?.toUpperCase(),
    prenoms,
    sexe: { f: 'F', m: 'M', g: 'M', h: 'M' }[initial(text('sexe'))],
    matricule: text('matricule'),
    date_naissance: birthDate(cells.date_naissance, sheet, today),
    lieu_naissance: text('lieu_naissance'),
    contacts: phoneNumber(cells.contacts),
    nom_parent: text('nom_parent'),
    nationalite: text('nationalite') && (isIvorian(text('nationalite')) ? 'IV' : 'ET'),
    sans_extrait: { o: 'OUI', n: 'NON' }[initial(text('sans_extrait'))],
    groupe_eps: text('groupe_eps'),
    conduite: text('conduite'),
    ordre: wholeNumber(cells.ordre),
    scolarite_classe: wholeNumber(cells.scolarite_classe),
    scolarite_totale: wholeNumber(cells.scolarite_totale),
  };
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as PupilFields;
}

const initial = (text: string): string => normaliseSearchText(text).charAt(0);

/** `IV`, `Ivoirienne`, `CI`, `R.C.I.`, `Côte d'Ivoire` */
const isIvorian = (text: string): boolean =>
  /^(i|r?ci$|cotedivoire)/.test(normaliseSearchText(text).replace(/[^a-z]/g, ''));

/** The surname is what stands in capitals at the start, else the first word. */
function splitName(name: string): readonly [string, string] {
  const words = name.split(' ');
  const small = words.findIndex((word) => word !== word.toUpperCase());
  const length = small > 0 ? small : 1;
  return [words.slice(0, length).join(' '), words.slice(length).join(' ')];
}

/** A date cell is a number; what names no day stays as it was typed, as in the pupil's form. */
function birthDate(cell: Cell, sheet: Sheet, today: Day): string | undefined {
  if (typeof cell === 'number' && cell > 10_000 && cell < 80_000) return sheet.dayOf(cell);
  const typed = cell?.toString().replace(/[ T]00:00(:00)?.*$/, '');
  return typed && (parseTypedBirthDate(typed, today) ?? typed);
}

/** Excel drops the zero with which numbers begin. */
function phoneNumber(cell: Cell): string | undefined {
  const typed = cell === undefined ? '' : String(cell);
  return /^\d{9}$/.test(typed) ? `0${typed}` : typed;
}

function wholeNumber(cell: Cell): number | undefined {
  const value = Number(cell);
  return Number.isInteger(value) && value > 0 ? value : undefined;
}
