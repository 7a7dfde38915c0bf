import { isFeminineCivility } from '../../core/civility';
import { ofUnknownSex } from '../../core/sexes';
import type { Signatory } from '../../documents/signatories';
import { estimateTextWidth, pointsToMm, textOrDots } from '../../documents/printedText';
import type { ClassRecap, RecapPupil, RecapRow } from './classRecap';

// What the table says in both formats, and how its narrow columns hold long names.

/** What stands on the table besides the figures of the class. */
export interface RecapDocumentInput {
  readonly drena: string;
  readonly iepp: string;
  readonly pedagogicalSector: string;
  readonly schoolName: string;
  readonly schoolYear: string;
  readonly teacher: RecapSigner;
  readonly director: RecapSigner;
  readonly songs: readonly string[];
  readonly poems: readonly string[];
  readonly signatories: readonly Signatory[];
}
export interface RecapSigner {
  readonly name: string;
  readonly civility: string;
}
export interface RecapDocument {
  readonly recap: ClassRecap;
  readonly input: RecapDocumentInput;
}

/** In millimetres: number, matricule, name (two columns), age, years in class, years of schooling. */
export const pupilGrid = [8, 18, 50, 16, 9, 9.5, 9.5] as const;
/** Number, name, date of birth. */
export const alphabeticalGrid = [7, 61, 20] as const;
export const statisticsGrid = [29, 14, 14, 14] as const;
export const lineHeight = 4.42;

/** The lines of one list on one page. */
export interface ListLines {
  /** All numbered, with a pupil or without. */
  readonly lines: readonly { readonly number: number; readonly pupil: RecapPupil | undefined }[];
  /** Of a line, in millimetres. */
  readonly height: number;
  /** Of its letters, in points. */
  readonly size: number;
}
/** The lists of two pages that are glued one below the other. */
export interface RecapSheet {
  readonly boys: ListLines;
  readonly girls: ListLines;
  /** It goes on from the first page to the second. */
  readonly alphabetical: readonly [ListLines, ListLines];
}

const linesOfSex = 36;
const alphabeticalLines = [37, 40] as const;
const allLines = alphabeticalLines[0] + alphabeticalLines[1];

/**
 * Every pupil has a line. A list that is longer than usual has lower lines in the same room, as long as they can be
 * read; a class that is larger still goes on in a second table.
 */
export function recapSheets({ boys, girls, pupils }: ClassRecap): readonly RecapSheet[] {
  const most = (usual: number) => Math.floor((usual * 4) / 3);
  const count = Math.max(
    1,
    Math.ceil(Math.max(boys.length, girls.length) / most(linesOfSex)),
    Math.ceil(pupils.length / most(allLines)),
  );
  const perSheet = (list: readonly RecapPupil[], usual: number) => Math.max(usual, Math.ceil(list.length / count));
  return Array.from({ length: count }, (_, sheet) => {
    const ofSex = (list: readonly RecapPupil[]) => {
      const lines = perSheet(list, linesOfSex);
      return listLines(list, sheet * lines, lines, linesOfSex);
    };
    const all = perSheet(pupils, allLines);
    const above = Math.round((all * alphabeticalLines[0]) / allLines);
    return {
      boys: ofSex(boys),
      girls: ofSex(girls),
      alphabetical: [
        listLines(pupils, sheet * all, above, alphabeticalLines[0]),
        listLines(pupils, sheet * all + above, all - above, alphabeticalLines[1]),
      ],
    };
  });
}

/** So many lines in the room of the usual ones. */
function listLines(pupils: readonly RecapPupil[], before: number, count: number, usual: number): ListLines {
  const height = (usual * lineHeight) / count;
  return {
    lines: Array.from({ length: count }, (_, index) => ({
      number: before + index + 1,
      pupil: pupils[before + index],
    })),
    height,
    size: Math.min(8.5, Math.floor((2 * height) / pointsToMm / 1.3) / 2),
  };
}

export const sexHeading = { boys: 'MASCULIN NOMS ET PRÉNOMS', girls: 'FÉMININ NOMS ET PRÉNOMS' } as const;
/** `SCO TOT`, and below it the years that the level takes. */
export const schoolingHeading = ({ levelNumber }: ClassRecap): string =>
  levelNumber === undefined ? 'SCO TOT' : `SCO TOT\n${levelNumber}`;

/** Who stands in neither list is named beside the total, which counts everybody. */
export const grandTotalLabel = ({ boys, girls, pupils }: ClassRecap): string =>
  ['TOTAL GÉNÉRAL', ...ofUnknownSex(pupils.length - boys.length - girls.length)].join(' · ');

export const red = 'B5300B';
export const black = '000000';
export const sexColour = ({ sex }: RecapPupil): string => (sex === 'F' ? red : black);
/** Red for a pupil who repeats the class. */
export const yearsInClassColour = ({ yearsInClass = 0 }: RecapPupil): string => (yearsInClass >= 2 ? red : black);
/** Red for more years at school than the level takes. */
export const schoolingColour = ({ yearsOfSchooling = 0 }: RecapPupil, { levelNumber }: ClassRecap): string =>
  levelNumber !== undefined && yearsOfSchooling > levelNumber ? red : black;

/** Ages that no pupil has stay empty. */
export const countCellText = (value: number, isAge: boolean, { isTotal, isUnknown, isPart }: RecapRow): string =>
  isPart && !isUnknown ? '–' : isUnknown || (isAge && value === 0 && !isTotal) ? '' : String(value);

export interface RecapHeaderEntry {
  readonly label: string;
  readonly value: string;
}
export function recapHeaderEntries(input: RecapDocumentInput, levelLabel: string): RecapHeaderEntry[] {
  const sector = input.pedagogicalSector.trim();
  return [
    { label: 'DRENAET : ', value: textOrDots(input.drena) },
    { label: '', value: textOrDots(input.iepp) },
    ...(sector ? [{ label: 'SECTEUR PÉDAGOGIQUE : ', value: sector }] : []),
    { label: '', value: textOrDots(input.schoolName) },
    { label: 'CLASSE : ', value: textOrDots(levelLabel) },
    { label: 'ANNÉE SCOLAIRE : ', value: textOrDots(input.schoolYear) },
  ];
}
export const entryGap = ' '.repeat(4);
/** The size at which all entries fit on one line of this many millimetres. */
export const headerSize = (entries: readonly RecapHeaderEntry[], width: number): number =>
  fitFontSize(entries.map(({ label, value }) => label + value).join(entryGap), width, 10, true);

export interface SignatureBox {
  readonly label: string;
  readonly name: string;
  /** In millimetres, below the label. */
  readonly height: number;
}
/** One below the other; with their labels they always fill the same height. */
export function signatureBoxes({ signatories, teacher, director }: RecapDocumentInput): SignatureBox[] {
  const ofTeacher = {
    label: isFeminineCivility(teacher.civility) ? 'LA MAÎTRESSE CHARGÉE DU COURS' : 'LE MAÎTRE CHARGÉ DU COURS',
    name: teacher.name,
  };
  const ofDirector = {
    label: `${isFeminineCivility(director.civility) ? 'LA DIRECTRICE' : 'LE DIRECTEUR'} DE L'ÉCOLE`,
    name: director.name,
  };
  if (signatories.map(({ role }) => role).join() === 'maitre,directeur')
    return [
      { ...ofTeacher, height: 25 },
      { ...ofDirector, height: 46.64 },
    ];
  const height = (83.64 - 6 * signatories.length) / signatories.length;
  return signatories.map(({ role, title, name }) => {
    if (role === 'maitre') return { ...ofTeacher, height };
    if (role === 'directeur') return { ...ofDirector, height };
    return { label: title.toUpperCase(), name, height };
  });
}
/** The largest size, by half points down to 7, at which a text fits so many millimetres. */
export function fitFontSize(text: string, width: number, start: number, bold = false): number {
  let size = start;
  while (size > 7 && estimateTextWidth(text, size, bold) > width) size -= 0.5;
  return size;
}

/** How a text that must stay on one line of a column, all of it, is written. */
export interface FittedLine {
  readonly size: number;
  /** Of its letters, in percent: narrower where the smallest size is still too wide. */
  readonly widthScale: number;
  /** What is taken from between its letters, in points, where even narrow ones are too wide. */
  readonly tightening: number;
}
export function fitLine(text: string, column: number, start = 8.5): FittedLine {
  const room = column - 2;
  const size = fitFontSize(text, room, start);
  const width = estimateTextWidth(text, size);
  if (width <= room) return { size, widthScale: 100, tightening: 0 };
  const widthScale = Math.max(85, Math.floor((100 * room) / width));
  const excess = Math.max(0, (width * widthScale) / 100 - room);
  return { size, widthScale, tightening: excess / pointsToMm / (text.length - 1) };
}
