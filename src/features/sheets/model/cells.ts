/*
 * Flattens a lesson sheet into one ordered map from cell keys to the texts that the teacher may
 * correct. initialCells hands the same map to each helper in turn, header first, then skills, part
 * titles and lines, so the order of insertion is the order of the sheet. Sheets of model B take
 * another way through the header: the session number is split off and documents are sorted into
 * three lists. Values pass through cellText, which turns undetermined ones into empty texts.
 */
import { isJsonMap, mapIn, type JsonMap } from '../../../data/json';
import { cellText, determinedEntries, foldSheetText } from './cellText';
import { defaultPartTitles, splitRoleFromStepLabel, stepTextOf } from './phases';
import {
  contentColumns,
  headerOf,
  isKindergarten,
  isModelB,
  mapsOf,
  partNumerals,
  type LessonSheet,
  type ProcedureRow,
} from './sheet';

/** `en_tete.Theme`, `hab.0.contenu`, `der.3.consigne` (the line's index in the sheet), `parties.II`. */
export type CellKey = string;

export interface SheetCells {
  /** Each text that the teacher may correct, in the order of the sheet. */
  readonly texts: ReadonlyMap<CellKey, string>;
  /** `2/5`, kept apart from the text of the session. */
  readonly session?: string | undefined;
}

/**
 * The calls must stay in this order, since the map keeps its keys as they were first set.
 */
export function initialCells(sheet: LessonSheet): SheetCells {
  const texts = new Map<CellKey, string>();
  const session = isModelB(sheet) ? addModelBHeader(texts, sheet) : addHeader(texts, sheet);
  addSkills(texts, sheet);
  const titles = mapIn(sheet['titres_parties']);
  // Every part gets a cell, with the default title where the sheet has none or an undetermined
  // one.
  for (const part of partNumerals) texts.set(`parties.${part}`, cellText(titles[part]) || defaultPartTitles[part]);
  for (const [index, row] of mapsOf(sheet['deroulement']))
    for (const [field, text] of rowCells(row, isModelB(sheet))) texts.set(`der.${index}.${field}`, text);
  return { texts, session };
}

/** A session of the remediation module has its day from the plan: there it is moved. */
const timeFields = (sheet: LessonSheet) => ['Duree', 'Semaine', ...('pnapas' in sheet ? [] : ['Date'])];
export const isDateCell = (cell: CellKey): boolean => cell === 'en_tete.Date';

const headerFields = ['Competence', 'Theme', 'Position', 'Seance', 'Documents', 'Materiels'];

/**
 * Returns no session: here the number stays within the text of `Seance`.
 */
function addHeader(texts: Map<CellKey, string>, sheet: LessonSheet): undefined {
  const header = headerOf(sheet);
  for (const field of isKindergarten(sheet) ? [...headerFields, 'Support'] : headerFields)
    if (field in header) texts.set(`en_tete.${field}`, cellText(header[field]));
  // Unlike the fields above, these get a cell even when the header lacks them, so that they can
  // still be filled in.
  for (const field of timeFields(sheet)) texts.set(`en_tete.${field}`, cellText(header[field]));
}

function addModelBHeader(texts: Map<CellKey, string>, sheet: LessonSheet): string | undefined {
  const header = headerOf(sheet);
  for (const field of ['Theme', 'Position'])
    if (field in header) texts.set(`en_tete.${field}`, cellText(header[field]));
  const { session, text } = splitSession(cellText(header['Seance']));
  if ('Seance' in header) texts.set('en_tete.Seance', text);
  // All three lists get a cell, empty or not, in the order in which sortDocuments declares them.
  for (const [field, list] of Object.entries(sortDocuments(header))) texts.set(`en_tete.${field}`, list.join(' ; '));
  for (const field of timeFields(sheet)) texts.set(`en_tete.${field}`, cellText(header[field]));
  return session;
}

/** `Séance 2 / 5 : Lecture` is session `2/5` with the text `Lecture`. */
export function splitSession(text: string): { session: string | undefined; text: string } {
  // Both numbers are required: `Séance 2 : Lecture` does not match and stays whole, while `2/5`
  // alone leaves an empty text. buildSheetCorrections writes a session back as `2/5 : Lecture`,
  // which this pattern takes apart again.
  const found = /^\s*(?:s[eéÉ]ance\s*(?::\s*)?)?(\d+\s*\/\s*\d+)\s*[:–—-]?\s*(.*)$/is.exec(text);
  return found ? { session: found[1]!.replace(/\s+/g, ''), text: found[2]!.trim() } : { session: undefined, text };
}

/** The documents of a header name supports and material among them, which have lines of their own. */
function sortDocuments(header: JsonMap): Record<'Support' | 'Materiels' | 'Documents', string[]> {
  const sorted = { Support: [] as string[], Materiels: [] as string[], Documents: [] as string[] };
  const { Documents: documents, Support: support, Materiels: materials } = header;
  if (isJsonMap(documents))
    for (const [key, text] of determinedEntries(documents)) {
      // `Supports_didactiques` becomes `supports didactiques` and goes to Support, which needs the
      // whole name to match. For material the first word is enough, as in `Matériel_collectif`.
      // The key itself is dropped and only its text is kept.
      const name = foldSheetText(key).replaceAll('_', ' ').trim();
      const list = /^supports?( didactiques?)?$/.test(name)
        ? 'Support'
        : /^materiels?\b/.test(name)
          ? 'Materiels'
          : 'Documents';
      sorted[list].push(text);
    }
  else sorted.Documents.push(...textIn(documents));
  // The header's own field serves only where the documents named none, so a support given in both
  // places is not listed twice.
  if (sorted.Support.length === 0) sorted.Support.push(...textIn(support));
  if (sorted.Materiels.length === 0)
    sorted.Materiels.push(
      ...(isJsonMap(materials) ? determinedEntries(materials).map(([, text]) => text) : textIn(materials)),
    );
  return sorted;
}

/**
 * A list of one text or of none, so that blank values add no empty item to the joined cell.
 */
const textIn = (value: unknown): string[] => [cellText(value)].filter((text) => text.trim());

function addSkills(texts: Map<CellKey, string>, sheet: LessonSheet): void {
  // Strips closing spaces, dots, semicolons and commas: `Lire ; .` becomes `Lire`. The lookbehind
  // lets a match begin only at the start of such a run, which saves trying again from each
  // character within it.
  const withoutEnd = (text: string) => (isModelB(sheet) ? text.replace(/(?<![ .;,])[ .;,]+$/, '') : text);
  for (const [index, entry] of mapsOf(sheet['habiletes_contenus'])) {
    const content = withoutEnd(cellText(entry['contenu']));
    const skill = cellText(entry['habilete']);
    // Only the text that stands last loses its ending: the content or, where that is empty once
    // stripped, the skill.
    texts.set(`hab.${index}.habilete`, content ? skill : withoutEnd(skill));
    texts.set(`hab.${index}.contenu`, content);
  }
}

function rowCells(row: ProcedureRow, modelB: boolean): [field: string, text: string][] {
  // A column that the line lacks gets no cell, just as cellsOf in applyCorrections writes only to
  // columns that are present.
  const columns = contentColumns.filter((column) => column in row);
  return [...labelCells(row, modelB), ...columns.map((column): [string, string] => [column, cellText(row[column])])];
}

function labelCells(row: ProcedureRow, modelB: boolean): [string, string][] {
  const { libelle_etape, libelle_role } = row;
  // With `??` a title that was emptied stays empty; only a missing one falls back to the text of
  // the step.
  if (!modelB) return [['libelle_etape', cellText(libelle_etape ?? stepTextOf(row))]];
  const { step, role } = splitRoleFromStepLabel(stepTextOf(row));
  const cells: [string, string][] = [];
  // The generated label decides which cells exist, and a corrected label only replaces the text. A
  // banner, which has no role, thus gets no `libelle_role` cell even if the line holds one.
  if (step) cells.push(['libelle_etape', cellText(libelle_etape ?? step)]);
  if (role) cells.push(['libelle_role', cellText(libelle_role ?? role)]);
  return cells;
}
