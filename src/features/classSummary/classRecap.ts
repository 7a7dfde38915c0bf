/*
 * Turns the pupil records of a class into the figures of the recapitulative table. recapOf has
 * classListRows produce the printed texts, reads numbers back from them, and counts the resulting
 * pupils by years, nationality, certificate and age. Rows are marked when their information is
 * missing for some or all pupils, so that the drawing code can withhold the numbers. notCounted
 * puts the same gaps into sentences for the screen.
 */
import type { PupilFields } from '../../data/records';
import type { Day } from '../../core/clock';
import { classLevelOf, isKindergartenLevel, primaryLevels } from '../../core/levels';
import { counted } from '../../core/numbers';
import { classListRows, printColumns } from '../classList';

export interface RecapPupil {
  readonly name: string;
  readonly matricule: string;
  readonly birthDate: string;
  /** `M`, `F` or nothing. */
  readonly sex: string;
  /**
   * Undefined when the printed text is not a whole number; such a pupil is left out of the age
   * rows.
   */
  readonly age: number | undefined;
  readonly yearsInClass: number | undefined;
  readonly yearsOfSchooling: number | undefined;
  /** `IV`: Ivorian, `ET`: foreign. */
  readonly nationality: string;
  /** `OUI`: no birth certificate. */
  readonly withoutCertificate: string;
}
/** A line of figures. Pupils without a sex count in the total only. */
export interface RecapRow {
  readonly label: string;
  readonly boys: number;
  readonly girls: number;
  /**
   * Can exceed boys plus girls, by the pupils whose sex is not noted.
   */
  readonly total: number;
  /**
   * Marks the sum row, whose label knownOfAll completes with the number of pupils left out.
   */
  readonly isTotal?: boolean;
  /** Nobody noted it of any pupil: it stays empty on paper, to be written by hand. */
  readonly isUnknown?: boolean;
  /** It is known of some pupils alone: their number would be taken for that of the class. */
  readonly isPart?: boolean;
}
/** What the recapitulative table says of a class. */
export interface ClassRecap {
  readonly levelLabel: string;
  /** From 1 (CP1) to 6 (CM2); nothing for any other level. */
  readonly levelNumber: number | undefined;
  /** In the order of the class list. */
  readonly pupils: readonly RecapPupil[];
  /**
   * Boys and girls keep the order of pupils, but together may be fewer than pupils.
   */
  readonly boys: readonly RecapPupil[];
  readonly girls: readonly RecapPupil[];
  /**
   * Seven rows in a fixed order: three on years with their total, two on nationality, two on the
   * certificate. The Word table splits them by position.
   */
  readonly headcountRows: readonly RecapRow[];
  /**
   * The total must stay last, since the drawing code picks it by position; a row for other ages
   * comes before it when needed.
   */
  readonly ageRows: readonly RecapRow[];
}

export interface RecapClass {
  readonly level: string;
  readonly name: string;
  readonly schoolYear: string;
  readonly pupils: readonly PupilFields[];
}

export function recapOf({ level, name, schoolYear, pupils: listed }: RecapClass, today: Day): ClassRecap {
  const pupils = classListRows(printed, listed, schoolYear, today).map(({ name: fullName, texts }): RecapPupil => ({
    name: fullName,
    matricule: texts.matricule ?? '',
    birthDate: texts.dateNaissance ?? '',
    sex: texts.genre ?? '',
    age: wholeNumber(texts.age),
    yearsInClass: wholeNumber(texts.scolariteClasse),
    yearsOfSchooling: wholeNumber(texts.scolariteTotale),
    nationality: texts.nationalite ?? '',
    withoutCertificate: texts.sansExtrait ?? '',
  }));
  // The level field wins over the name: with an empty level, « cm 2 b » gives CM2 and the number
  // 6.
  const known = levelIn(level) ?? levelIn(name);
  return {
    levelLabel: known ?? (level.trim() || name.trim()),
    levelNumber: known && primaryLevels.indexOf(known) + 1,
    pupils,
    boys: pupils.filter(({ sex }) => sex === 'M'),
    girls: pupils.filter(({ sex }) => sex === 'F'),
    headcountRows: headcountRows(pupils),
    ageRows: ageRows(pupils, isKindergartenLevel(classLevelOf({ niveau: level, nom: name }))),
  };
}

/** `63 élèves sans nationalité`: the figures leave them out. */
export function notCounted({ pupils }: ClassRecap): string[] {
  const missing = [
    [printColumns.age, pupils.filter(({ age }) => age === undefined)],
    [printColumns.scolariteClasse, pupils.filter(({ yearsInClass }) => yearsInClass === undefined)],
    [printColumns.nationalite, pupils.filter(({ nationality }) => !nationality)],
    [printColumns.sansExtrait, pupils.filter(({ withoutCertificate }) => !withoutCertificate)],
  ] as const;
  // A column with nothing missing adds no sentence.
  return missing.flatMap(([column, { length }]) =>
    length > 0 ? [`${counted(length, 'élève')} ${column.missing}`] : [],
  );
}

/**
 * The columns asked of classListRows. A text that recapOf reads must be named here.
 */
const printed = [
  'matricule',
  'dateNaissance',
  'genre',
  'age',
  'scolariteClasse',
  'scolariteTotale',
  'nationalite',
  'sansExtrait',
] as const;

/**
 * « 2 » gives 2; « deux », « 7.5 », an empty text and a missing one give undefined rather than NaN
 * or 0, which would be counted.
 */
const wholeNumber = (text: string | undefined): number | undefined =>
  text && /^[+-]?\d+$/.test(text) ? Number(text) : undefined;

/**
 * Spaces go first, so « cm 2 b » becomes CM2B, which contains CM2. The first level found in the
 * list is taken.
 */
const levelIn = (text: string) => {
  const compact = text.replace(/\s/g, '').toUpperCase();
  return primaryLevels.find((level) => compact.includes(level));
};

/**
 * A second year in the class makes a repeater: 1 falls in the first row, 2 in the second, and a
 * pupil without a number in neither.
 */
function headcountRows(pupils: readonly RecapPupil[]): RecapRow[] {
  const years = [
    count('Non Redoublant(e)s', pupils, ({ yearsInClass }) => yearsInClass !== undefined && yearsInClass < 2),
    count('Redoublant(e)s', pupils, ({ yearsInClass }) => yearsInClass !== undefined && yearsInClass >= 2),
  ];
  const nationality = [
    count('Ivoiriens', pupils, ({ nationality: code }) => code === 'IV'),
    count('Étrangers', pupils, ({ nationality: code }) => code === 'ET'),
  ];
  const certificate = [
    count('Ayant Extrait', pupils, ({ withoutCertificate }) => withoutCertificate === 'NON'),
    count('Sans Extrait', pupils, ({ withoutCertificate }) => withoutCertificate === 'OUI'),
  ];
  const ofYears = knownOfAll([...years, sumOf(years)], pupils, 'sans scolarité');
  // Decided group by group: nationality can be unknown while the years are known. A group is
  // unknown when none of its rows counts anybody.
  return [ofYears, nationality, certificate].flatMap((rows) => {
    const isUnknown = rows.every(({ total }) => total === 0);
    return rows.map((row) => ({ ...row, isUnknown }));
  });
}

const usualAges = Array.from({ length: 11 }, (_, index) => index + 6);
const kindergartenAges = [3, 4, 5, 6, 7, 8];

function ageRows(pupils: readonly RecapPupil[], inKindergarten: boolean): RecapRow[] {
  const ages = inKindergarten ? kindergartenAges : usualAges;
  // Known ages outside the list; without this row their pupils would be missing from the total and
  // reported as having no age.
  const others = count('Autres âges', pupils, ({ age }) => age !== undefined && !ages.includes(age));
  const rows = [
    ...ages.map((years) => count(`${years} ans`, pupils, ({ age }) => age === years)),
    ...(others.total > 0 ? [others] : []),
  ];
  return knownOfAll([...rows, sumOf(rows)], pupils, 'sans âge');
}

/** The last row, their sum, says why the others have no number. */
function knownOfAll(rows: readonly RecapRow[], { length }: readonly RecapPupil[], why: string): RecapRow[] {
  // Relies on the sum being last and on no pupil standing in two rows. With 4 pupils and a total
  // of 3, one is missing and the label becomes « TOTAL (1 sans âge) ».
  const missing = length - rows.at(-1)!.total;
  if (missing === 0) return [...rows];
  return rows.map((row) => ({
    ...row,
    isPart: true,
    label: row.isTotal ? `${row.label} (${missing} ${why})` : row.label,
  }));
}

function count(label: string, pupils: readonly RecapPupil[], meets: (pupil: RecapPupil) => boolean): RecapRow {
  const those = pupils.filter(meets);
  const ofSex = (wanted: string) => those.filter(({ sex }) => sex === wanted).length;
  return { label, boys: ofSex('M'), girls: ofSex('F'), total: those.length };
}

/**
 * Each column is added on its own. Boys plus girls would lose the pupils without a sex from the
 * total.
 */
const sumOf = (rows: readonly RecapRow[]): RecapRow => {
  const sum = (column: 'boys' | 'girls' | 'total') => rows.reduce((all, row) => all + row[column], 0);
  return { label: 'TOTAL', boys: sum('boys'), girls: sum('girls'), total: sum('total'), isTotal: true };
};
