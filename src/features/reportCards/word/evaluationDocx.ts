/*
 * Builds the landscape Word table of a class's results in one evaluation, one row per pupil.
 * Column shares are worked out first, because the width of a subject's column decides how its
 * heading can be written. The result is a list of blocks that wordFile packs in order.
 */
import { sumOf } from '../../../core/numbers';
import { estimateTextWidth } from '../../../documents/printedText';
import type { EvaluationDocument } from '../documentData';
import { subjectHeadings } from '../evaluationTexts';
import { monthlyNote } from '../frame/classStatistics';
import {
  classStatisticsLine,
  compositionTitle,
  formatDecimalComma,
  formatMarkShort,
  isMonthlyComposition,
  markBelow,
  sortedByRank,
  totalOfSubjects,
} from '../resultTexts';
import { orderText } from '../synthesisTexts';
import { documentHead } from './documentHead';
import { docxParagraph, docxTable, landscapeWidth, signatureTables, wordFile } from './wordBlocks';

/** The marks, totals and averages of a class in one evaluation, as a Word file. */
export function evaluationDocx({ head, results, order }: EvaluationDocument): Uint8Array<ArrayBuffer> {
  const { matieres, eleves } = results;
  // Any order but `rang` leaves the pupils as the results give them.
  const pupils = order === 'rang' ? sortedByRank(eleves, ({ rang }) => rang?.rang) : eleves;
  const signatories = head.signatories ?? [];
  // Subjects share between 10 and 17 parts, none taking more than 2: four get 2 each, eight get
  // 1.6, twelve about 1.42.
  const allSubjects = Math.min(17, Math.max(10, 1.6 * matieres.length));
  const shares = [1, 3, 4, ...matieres.map(() => Math.min(2, allSubjects / matieres.length)), 1.3, 1.5, 2];
  // In half-points: 7 points from seven subjects on, otherwise 9.
  const size = matieres.length > 6 ? 14 : 18;
  // Index 3 is the first subject, after rank, name and first names. With eight subjects the column
  // is 15137 × 1.6 / 25.6, about 946.
  const column = (landscapeWidth * shares[3]!) / sumOf(shares);
  // The 140 is the left and right cell margin of docxTable, 70 each.
  const fitsAt = (at: number) => (word: string) => estimateTextWidth(word, at, true) * 51 < column - 140;
  // Works in points, hence the half here and the doubling for headingSize.
  const headings = subjectHeadings(matieres, size / 2, fitsAt);
  const total = totalOfSubjects(matieres);
  // The last two rows stay with the statistics line, which stays with what follows when somebody
  // signs, so signatures do not stand alone on a page.
  return wordFile(
    [
      ...documentHead(`Résultat — ${compositionTitle(results)}`, head),
      docxParagraph(orderText(order)),
      docxTable(
        [
          [
            ...['Rang', 'Nom', 'Prénoms'],
            ...headings.texts,
            `Total\n(/${formatMarkShort(total)})`,
            `Moyenne\n/${head.base}`,
            'Observation',
          ],
          ...pupils.map(
            ({
              rang,
              nom,
              prenoms,
              notes,
              anciens_baremes: former,
              total: points,
              total_bareme: pointsOf,
              moyenne,
              observation,
            }) => [
              formatMarkShort(rang?.rang),
              nom.trim(),
              prenoms.trim(),
              ...matieres.map(({ discipline, bareme }) => markBelow(bareme, notes[discipline], former?.[discipline])),
              markBelow(total, points, pointsOf),
              formatDecimalComma(moyenne.valeur),
              observation ?? '-',
            ],
          ),
        ],
        landscapeWidth,
        { shares, size, headingSize: 2 * headings.size, left: [1, 2], keptRows: 2 },
      ),
      docxParagraph(classStatisticsLine(results, head.base), { keepWithNext: signatories.length > 0 }),
      ...(isMonthlyComposition(results) ? [docxParagraph(monthlyNote, { keepWithNext: signatories.length > 0 })] : []),
      ...signatureTables(signatories, landscapeWidth),
    ],
    { landscape: true },
  );
}
