import { ageInSchoolYear, parseBirthDate } from '../../core/birthDates';
import type { Day } from '../../core/clock';
import { formatShortDate } from '../../core/days';
import { collapseSpaces } from '../../core/plainLetters';
import { headcountBySex } from '../../core/sexes';
import type { PupilFields } from '../../data/records';
import { sortPupilsByName } from '../../data/pupilOrder';
import { inPrintOrder, printColumns, type PrintColumn } from './printColumns';

export interface ClassListHeader {
  readonly drena: string;
  readonly iepp: string;
  readonly school: string;
  readonly className: string;
  readonly schoolYear: string;
  readonly signatories: readonly SignatureSpace[];
}
export interface SignatureSpace {
  readonly title: string;
  readonly name: string;
}

export interface ClassListRow {
  /** From 1. */
  readonly number: number;
  readonly name: string;
  /** One for each chosen column; empty where the pupil has none. */
  readonly texts: Readonly<Partial<Record<PrintColumn, string>>>;
}
/** What the printed class list says, whatever its format. */
export interface ClassListDocument {
  readonly header: ClassListHeader;
  readonly columns: readonly PrintColumn[];
  readonly rows: readonly ClassListRow[];
  readonly boys: number;
  readonly girls: number;
}

export function buildClassListDocument(
  chosen: Iterable<PrintColumn>,
  pupils: readonly PupilFields[],
  header: ClassListHeader,
  today: Day,
): ClassListDocument {
  const columns = inPrintOrder(chosen);
  const sexes = pupils.map((pupil) => textOf(pupil.sexe).toUpperCase());
  return {
    header,
    columns,
    rows: classListRows(columns, pupils, header.schoolYear, today),
    boys: sexes.filter((sex) => sex === 'M').length,
    girls: sexes.filter((sex) => sex === 'F').length,
  };
}

/** The pupils in the order of the list, with these columns as they are printed. */
export const classListRows = (
  columns: readonly PrintColumn[],
  pupils: readonly PupilFields[],
  schoolYear: string,
  today: Day,
): readonly ClassListRow[] =>
  sortPupilsByName(pupils).map((pupil, index) => ({
    number: index + 1,
    name: `${textOf(pupil.nom)} ${textOf(pupil.prenoms)}`.trim(),
    texts: Object.fromEntries(columns.map((column) => [column, cellText(column, pupil, schoolYear, today)])),
  }));

export const headcountText = ({ rows, boys, girls }: ClassListDocument): string =>
  headcountBySex(rows.length, boys, girls);

/** On one line: a name that came with a line feed would be cut in a row of the Word file. */
const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'
    ? collapseSpaces(String(value))
    : '';

/** A code that the list knows, or nothing. */
const codeOf = (value: unknown, codes: readonly string[]): string => {
  const code = textOf(value).toUpperCase();
  return codes.includes(code) ? code : '';
};

function cellText(column: PrintColumn, pupil: PupilFields, schoolYear: string, today: Day): string {
  const value = pupil[printColumns[column].key];
  switch (column) {
    case 'dateNaissance': {
      const born = birthDay(value, today);
      return born ? formatShortDate(born) : textOf(value);
    }
    case 'age':
      return String(ageInSchoolYear(birthDay(value, today), schoolYear) ?? '');
    case 'genre':
      return codeOf(value, ['M', 'F']);
    case 'nationalite':
      return codeOf(value, ['IV', 'ET']);
    case 'sansExtrait':
      return codeOf(value, ['OUI', 'NON']);
    case 'scolariteClasse':
    case 'scolariteTotale':
      return typeof value === 'number' ? String(Math.round(value)) : textOf(value);
    default:
      return textOf(value);
  }
}

/** A stored date may go on with a time of day. */
function birthDay(value: unknown, today: Day): Day | undefined {
  const text = textOf(value);
  return parseBirthDate(/^\d{4}-\d{1,2}-\d{1,2}/.exec(text)?.[0] ?? text, today);
}
