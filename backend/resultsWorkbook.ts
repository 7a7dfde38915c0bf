import type { ClassStatistics, EvaluationResults, PupilEntry, Rank } from '../src/core/classResults';
import { subjectDisplayName } from '../src/core/evaluations';
import { frenchNumber } from '../src/core/numbers';
import { markBelow, totalOfSubjects } from '../src/features/reportCards/resultTexts';
import { XlsxSheetBuilder } from '../src/documents/xlsx/sheetBuilder';
import type { WorkbookStyles } from '../src/documents/xlsx/workbookStyles';
import { buildXlsxPackage } from '../src/documents/xlsx/xlsxPackage';
import { comparePupilsByName } from '../src/data/pupilOrder';

type Order = 'rang' | 'alphabetique' | undefined;
type Cell = string | number | null | undefined;

/** The ranks of the formats of `workbookStyles`. */
export const formats = { heading: 1, columnTitle: 2, typedText: 3, figure: 4, average: 5, share: 6, day: 7 } as const;

export function evaluationWorkbook(
  className: string,
  schoolYear: string,
  { libelle, matieres, eleves, base_moyenne }: EvaluationResults,
  order: Order,
): Uint8Array<ArrayBuffer> {
  const total = totalOfSubjects(matieres);
  return workbook(
    `${libelle} — ${className} — ${schoolYear}`,
    [
      ...['Rang', 'Nom', 'Prénoms'],
      ...matieres.map(({ discipline, bareme }) => `${subjectDisplayName(discipline)} (/${frenchNumber(bareme)})`),
      ...[`Total (/${frenchNumber(total)})`, `Moyenne (/${base_moyenne})`, 'Observation'],
    ],
    inOrder(eleves, order, (pupil) => pupil.rang).map((pupil) => [
      pupil.rang?.rang,
      pupil.nom,
      pupil.prenoms,
      ...matieres.map(({ discipline, bareme }) =>
        below(bareme, pupil.notes[discipline], pupil.anciens_baremes?.[discipline]),
      ),
      below(total, pupil.total, pupil.total_bareme),
      pupil.moyenne.valeur,
      pupil.observation,
    ]),
    [3 + matieres.length + 1],
  );
}

/** A number, unless it is out of something else than its column says. */
const below = (total: number, mark: number | null | undefined, given: number | null | undefined): Cell =>
  typeof given === 'number' && given !== total ? markBelow(total, mark, given) : mark;

export function yearWorkbook(
  className: string,
  schoolYear: string,
  { resultats_par_eleve, classement }: ClassStatistics,
  pupils: readonly PupilEntry[],
  order: Order,
): Uint8Array<ArrayBuffer> {
  return workbook(
    `Synthèse de fin d'année — ${className} — ${schoolYear}`,
    ['Rang', 'Nom', 'Prénoms', 'Moy. compositions', 'Moy. examens/passage', 'MGA'],
    inOrder(pupils, order, ({ student_id }) => classement[student_id]).map(({ student_id, nom, prenoms }) => {
      const year = resultats_par_eleve[student_id];
      const last = year?.moyenne_examens_blancs ?? year?.moyenne_passage;
      return [
        classement[student_id]?.rang,
        nom,
        prenoms,
        ...[year?.moyenne_compositions, last, year?.mga].map((one) => one?.valeur),
      ];
    }),
    [3, 4, 5],
  );
}

function inOrder<Pupil extends PupilEntry>(
  pupils: readonly Pupil[],
  order: Order,
  rankOf: (pupil: Pupil) => Rank | null | undefined,
): readonly Pupil[] {
  const rank = (pupil: Pupil) => (order === 'rang' ? (rankOf(pupil)?.rang ?? 9999) : 0);
  return pupils.toSorted((one, other) => rank(one) - rank(other) || comparePupilsByName(one, other));
}

function workbook(
  title: string,
  titles: readonly string[],
  rows: readonly (readonly Cell[])[],
  averages: readonly number[],
): Uint8Array<ArrayBuffer> {
  const sheet = new XlsxSheetBuilder('Résultats', {
    columnWidths: titles.map((name, column) => [7, 24, 30][column] ?? (name.includes('passage') ? 18 : 14)),
    rowHeights: { 1: 24, 3: 32 },
    printed: true,
    repeatedRow: 3,
  });
  sheet.putCell(1, 1, title, formats.heading);
  titles.forEach((name, column) => sheet.putCell(column + 1, 3, name, formats.columnTitle));
  rows.forEach((cells, line) =>
    cells.forEach((value, column) => {
      const format = column === 1 || column === 2 ? 'typedText' : averages.includes(column) ? 'average' : 'figure';
      sheet.putCell(column + 1, line + 4, value ?? undefined, formats[format]);
    }),
  );
  return buildXlsxPackage([sheet], workbookStyles);
}

export const workbookStyles: WorkbookStyles = {
  numberFormats: { 164: '0 %', 165: 'dd/mm/yyyy' },
  fonts: [{ size: 10 }, { size: 14, bold: true }, { size: 10, bold: true }],
  fills: ['FFDCEBDD'],
  borders: ['FFB8B8B8'],
  cellFormats: [
    {},
    { font: 1, vertical: 'center' },
    { font: 2, fill: 2, border: 1, horizontal: 'center', vertical: 'center', wrap: true },
    { border: 1, shrink: true },
    { border: 1, horizontal: 'center' },
    { numberFormat: 2, border: 1, horizontal: 'center' },
    { numberFormat: 164, border: 1, horizontal: 'center' },
    { numberFormat: 165, border: 1, horizontal: 'center' },
  ],
};
