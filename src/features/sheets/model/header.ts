/*
 * Builds what stands at the top of a sheet's page: two boxes of labelled rows, and a title with
 * the discipline and the level. Sheets of model B get their own layout, with numbered labels and
 * rows that appear only where they are filled. Cells that can be corrected go through rowOf, which
 * asks the draft first and falls back to the sheet's own value. The draft is only read here, so a
 * correction shows once the header is built again.
 */
import { valueAt } from '../../../core/valueAt';
import { textOf } from '../../../data/json';
import { disciplineName } from '../../../core/disciplineNames';
import { cellText } from './cellText';
import type { SheetDraft } from './draft';
import { isSequenceSheet } from './labels';
import { headerOf, isKindergarten, isModelB, type LessonSheet } from './sheet';

export interface HeaderRow {
  /** In capitals. */
  readonly label: string;
  /** The cell that holds the value, where it may be corrected. */
  readonly key?: string | undefined;
  /**
   * Empty where nothing is known; the label then stands alone.
   */
  readonly text: string;
}
export interface SheetHeader {
  readonly left: readonly HeaderRow[];
  readonly right: readonly HeaderRow[];
}

/** The two boxes at the top of the page. */
export const sheetHeader = (draft: SheetDraft): SheetHeader => {
  const { sheet } = draft;
  return isModelB(sheet) ? modelBHeader(draft) : { left: leftRows(draft), right: rightRows(draft) };
};

/**
 * rowOf takes its default label from here without a check, so a field that is missing here must
 * bring its own label, as Unite or a numbered theme would.
 */
const labels = {
  Competence: 'COMPÉTENCE',
  Theme: 'THÈME',
  Position: 'LEÇON',
  Seance: 'SÉANCE',
  Documents: 'DOCUMENTS',
  Materiels: 'MATÉRIELS',
  Support: 'SUPPORT',
  Duree: 'DURÉE',
  Semaine: 'SEMAINE',
  Date: 'DATE',
  NumeroFiche: 'N° FICHE',
} satisfies Readonly<Record<string, string>>;

/** A row with its cell, or with the sheet's own text where that is not corrected here. */
function rowOf(
  { sheet, text }: SheetDraft,
  field: string,
  label = valueAt(labels, field)!,
  otherwise?: string,
): HeaderRow {
  const key = `en_tete.${field}`;
  // The function is taken off the draft and called alone, so it must work without `this`.
  const own = text(key);
  // Only undefined leads to the fallback: a cell that was emptied keeps its key and shows an empty
  // text.
  if (own !== undefined) return { label, key, text: own };
  return { label, text: otherwise ?? cellText(headerOf(sheet)[field]) };
}

function leftRows(draft: SheetDraft): HeaderRow[] {
  const fields = ['Competence', 'Theme', 'Position', 'Seance', 'Documents', 'Materiels'];
  if (isKindergarten(draft.sheet)) fields.push('Support');
  // A row without a key has no cell in the draft and is left out; the right box keeps such rows.
  const rows = fields.map((field) => rowOf(draft, field)).filter(({ key }) => key);
  // A sheet with none of these cells still names its lesson, in one row that can't be corrected
  // here.
  return rows.length > 0 ? rows : [{ label: 'LEÇON', text: cellText(draft.sheet['position']) }];
}

const rightRows = (draft: SheetDraft): HeaderRow[] =>
  ['Duree', 'Semaine', 'Date', 'NumeroFiche'].map((field) => rowOf(draft, field));

function modelBHeader(draft: SheetDraft): SheetHeader {
  const { sheet, session } = draft;
  const header = headerOf(sheet);
  const mathematics = textOf(sheet['discipline']) === 'Mathematiques';
  const sequence = isSequenceSheet(sheet);
  // Without a number the trim takes the space away: 'Thème' with 3 gives 'THÈME 3', with '' it
  // gives 'THÈME'.
  const numbered = (name: string, number: string) => `${name} ${number}`.trim().toUpperCase();
  // Shown only where the draft has no cell for the position.
  const position = firstText(header['Position'], sheet['position']);
  const theme = numbered('Thème', firstText(header['NumeroTheme'], sheet['theme_num']));
  const lesson = numbered(
    mathematics && !sequence ? 'Leçon' : 'Séquence',
    firstText(header['NumeroSequence'], sheet['sequence_num']),
  );
  // These rows have no key, and a blank value gives no row at all.
  const given = (field: string, label: string): HeaderRow[] => {
    const text = cellText(header[field]).trim();
    return text ? [{ label, text }] : [];
  };
  return {
    left: [
      rowOf(draft, 'Theme', theme),
      rowOf(draft, 'Position', lesson, position),
      rowOf(draft, 'Seance', numbered('Séance', session ?? '')),
      rowOf(draft, 'Support'),
      rowOf(draft, 'Materiels', mathematics && sequence ? 'MATÉRIEL/OUTIL' : 'MATÉRIEL'),
      rowOf(draft, 'Documents'),
    ],
    right: [
      { label: 'CLASSE', text: cellText(sheet['niveau']) },
      ...given('Unite', 'UNITÉ'),
      rowOf(draft, 'Semaine'),
      ...given('Jour', 'JOUR'),
      rowOf(draft, 'Duree'),
      rowOf(draft, 'Date'),
      rowOf(draft, 'NumeroFiche', 'FICHE N°'),
    ],
  };
}

/**
 * Values go through cellText first, so one that says it is not determined counts as empty and the
 * next one is tried.
 */
const firstText = (...values: unknown[]): string => values.map((value) => cellText(value).trim()).find(Boolean) ?? '';

/** Above the page: the discipline and the level. */
export function sheetTitle(sheet: LessonSheet): string {
  const subject = disciplineName(firstText(sheet['sous_matiere'], sheet['discipline'])).toUpperCase();
  return `${subject} ${cellText(sheet['niveau'])}`.trim();
}
