/*
 * Lays out the results of a class in one evaluation as landscape A4 pages: a header, notices, the
 * table of marks, then statistics and signatures. Everything but the rows is measured first; from
 * these heights `fitTable` gives a scale and the number of last rows to keep beside the closing
 * block. Only then are the rows built at that scale and the table cut in two if needed. Headings
 * and rows both take their widths from `columnWidths`, and must list their cells in the same
 * order.
 */
import { onceForEach } from '../../core/onceForEach';
import {
  A4_LANDSCAPE,
  box,
  column,
  flex,
  flow,
  measure,
  pageBreak,
  row,
  space,
  table,
  type Layout,
  type Node,
  type PageInfo,
  type TableRow,
} from '../../documents/pdf';
import type { EvaluationDocument } from './documentData';
import { subjectHeadings } from './evaluationTexts';
import { classStatistics } from './frame/classStatistics';
import { bookBadge, schoolYearBlock, pedagogicalSectorLine, titleStamp } from './frame/headerBlocks';
import { palette } from './frame/palette';
import { pdfSignatureCards } from './frame/signatures';
import { marksNotice } from './frame/transcriptPage';
import type { Typeset } from './frame/typesetting';
import {
  compositionTitle,
  formatDecimalComma,
  formatMarkShort,
  markBelow,
  sortedByRank,
  totalOfSubjects,
} from './resultTexts';
import { orderText } from './synthesisTexts';
import { fitTable } from './tableFit';

const margin = 10;

export function buildCompositionResultsPage(set: Typeset, data: EvaluationDocument): Layout {
  const { head, results, order } = data;
  const pupils = order === 'rang' ? sortedByRank(results.eleves, ({ rang }) => rang?.rang) : results.eleves;
  // The first page carries the school and the title, later ones only the page badge. The two
  // heights differ, so `roomOn` is asked for page 1 and page 2 separately.
  const header = ({ page, pages }: PageInfo) =>
    page === 1
      ? firstHeader(set, data, pdfPageNumberBadge(set, page, pages))
      : column([row([flex(1), pdfPageNumberBadge(set, page, pages)]), space(8)], { cross: 'stretch' });
  const notice = marksNotice(set, head.notice);
  const closing = closingBlock(set, data);

  const width = A4_LANDSCAPE.w - 2 * margin;
  const heightOf = (node: Node) => measure(node, width).h;
  // The number of pages is not known yet. Any total serves here, because only the height of the
  // header is read.
  const roomOn = (page: number) => A4_LANDSCAPE.h - 2 * margin - heightOf(header({ page, pages: 9 }));
  // An empty table is exactly as high as its headings. That height depends on the scale, as
  // headings grow and break differently, so it is measured once for each scale asked for.
  const headerAt = memoised((scale) => heightOf(resultsTable(set, data, [], scale)));
  const { scale, keptRows } = fitTable({
    rows: pupils.length,
    // Must stay equal to the `h` that `dataRow` gives a row, or the rows will not fill the pages
    // as calculated.
    rowHeight: (at) => 20 * at,
    headerHeight: headerAt,
    firstPage: roomOn(1) - notice.reduce((sum, node) => sum + heightOf(node), 0),
    otherPages: roomOn(2),
    closing: heightOf(closing),
  });
  const rows = pupils.map((pupil, index) => dataRow(set, data, pupil, index, scale));
  // The last `keptRows` rows move to the page of the closing block. With 45 rows and 5 kept,
  // `split` is 40: rows 0 to 39, a page break, then the other five. At 0 or below there is one
  // table, and `Math.max` is needed because a negative start would make `slice` count from the
  // end.
  const split = rows.length - keptRows;
  const part = (from: number, to?: number) => resultsTable(set, data, rows.slice(from, to), scale);
  return flow({
    format: { ...A4_LANDSCAPE, margin },
    header,
    body: [...notice, ...(split > 0 ? [part(0, split), pageBreak] : []), part(Math.max(0, split)), closing],
  });
}

/**
 * The store belongs to one call of `memoised`, so heights measured for one class are not reused
 * for another.
 */
function memoised(work: (scale: number) => number): (scale: number) => number {
  const known = onceForEach<number, number>();
  return (scale) => known(scale, () => work(scale));
}

/**
 * More than 20 pupils make the block compact, which leaves more of the page to the rows. Without
 * signatories their gap is dropped too.
 */
function closingBlock(set: Typeset, { head, results }: EvaluationDocument): Node {
  const compact = results.eleves.length > 20;
  const signatures = pdfSignatureCards(set, head.signatories ?? [], compact);
  return column(
    [
      space(compact ? 5 : 10),
      classStatistics(set, results, head.base, compact),
      ...(signatures.length > 0 ? [space(compact ? 5 : 8), ...signatures] : []),
    ],
    { cross: 'stretch' },
  );
}

const pdfPageNumberBadge = (set: Typeset, page: number, pages: number): Node =>
  box(
    { fill: palette.green, radius: 10, pad: [4, 12] },
    set(`Page ${page} / ${pages}`, 9.5, { bold: true, colour: palette.white }),
  );

function firstHeader(set: Typeset, { head, results, order }: EvaluationDocument, badge: Node): Node {
  const { schoolName, locality, sector, schoolYear, className } = head;
  const school = row([
    bookBadge(32),
    space(8),
    flex(
      1,
      column([
        set(schoolName, 16, { bold: true, wrap: true, maxLines: 2, shrink: true }),
        ...(locality ? [set(locality, 10)] : []),
        ...pedagogicalSectorLine(set, sector),
      ]),
    ),
    space(8),
  ]);
  const year = row([schoolYearBlock(set, schoolYear, orderText(order).toLowerCase()), space(14), badge], {
    main: 'end',
    cross: 'center',
  });
  return column(
    [
      row([
        flex(30, school),
        flex(
          40,
          titleStamp(set, 'RÉSULTATS DES COMPOSITIONS', `${compositionTitle(results)} — Classe de ${className}`, 19),
        ),
        flex(30, year),
      ]),
      space(8),
      box({ h: 1.6, fill: palette.green }),
      space(8),
    ],
    { cross: 'stretch' },
  );
}

const outer = { width: 0.8, colour: palette.gridLine };
const inner = { width: 0.6, colour: palette.gridLine };

/**
 * Shares out the width left by the fixed columns. Subjects get equal parts up to 70 points; what
 * exceeds that goes to the names, 40 % and 60 %. Five subjects with a total column of 46 share
 * 416.89, or 83.38 each: they stop at 70, and the surplus of 66.89 widens the names to 116.76 and
 * 160.13. Without subjects the names take all the room.
 */
function columnWidths({ matieres, eleves }: EvaluationDocument['results']) {
  // `92,5/120` takes more room than `92,5`.
  const isWide = eleves.some(
    ({ total_bareme }) => (total_bareme ?? 0) > 0 && total_bareme !== totalOfSubjects(matieres),
  );
  const total = isWide ? 62 : 46;
  const room = 462.89 - total;
  const share = matieres.length > 0 ? room / matieres.length : 0;
  const surplus = matieres.length > 0 ? Math.max(0, share - 70) * matieres.length : room;
  return { name: 90 + 0.4 * surplus, firstNames: 120 + 0.6 * surplus, subject: Math.min(70, share), total };
}

function resultsTable(set: Typeset, { results, head }: EvaluationDocument, rows: readonly TableRow[], scale: number) {
  const { matieres } = results;
  const widths = columnWidths(results);
  const total = totalOfSubjects(matieres);
  // Text stops growing at scale 1.3 and the heading height at 1.7, while rows follow the scale
  // without a limit here: at scale 2 the text is 12.35 points and a row 40.
  const size = 9.5 * Math.min(scale, 1.3);
  const style = { bold: true, colour: palette.white, align: 'center' } as const;
  const title = (content: string, fill?: string) =>
    box({ ...(fill && { fill }), pad: 2, align: [0, 0] }, set(content, size, style));
  // The size is rounded to half points, so 10.45 becomes 10.5. The callback tells for a given size
  // whether a word fits the column, less the padding of 2 on both sides.
  const headings = subjectHeadings(
    matieres,
    Math.round(2 * size) / 2,
    (at) => (word) => measure(set(word, at, style)).w <= widths.subject - 4,
  );
  const subject = (content: string) =>
    box({ pad: 2, align: [0, 0] }, set(content, headings.size, { ...style, wrap: true, shrink: true }));
  return table({
    columns: [34, widths.name, widths.firstNames, ...matieres.map(() => widths.subject), widths.total, 50, 64],
    lines: { outer, inner },
    header: {
      minH: 38 * Math.min(scale, 1.7),
      fill: palette.green,
      cells: [
        ...['Rang', 'Nom', 'Prénoms'].map((name) => title(name)),
        ...headings.texts.map(subject),
        title(`Total\n(/${formatMarkShort(total)})`, palette.midGreen),
        title(`Moyenne\n(/${head.base})`),
        title('Observation'),
      ],
    },
    rows,
  });
}

/**
 * Builds one row at the scale already chosen. `index` is the place in the whole class, so the
 * alternating fill runs on correctly where the table is cut. A mark or total is passed with what
 * it was out of for this pupil as well as for the class.
 */
function dataRow(
  set: Typeset,
  { results }: EvaluationDocument,
  pupil: EvaluationDocument['results']['eleves'][number],
  index: number,
  scale: number,
): TableRow {
  const size = 11 * Math.min(scale, 1.3);
  const widths = columnWidths(results);
  const cell = (content: string, { bold = false, fill = undefined as string | undefined } = {}) =>
    box({ ...(fill && { fill }), pad: [0, 4], align: [0, 0] }, set(content, size, { bold }));
  /** Where one line would be small print, two are larger. */
  const nameCell = (content: string, width: number) => {
    // The 8 is the padding on both sides. In a column of 90 there is room for 82: a name of 100
    // shrinks on one line, one of 120 exceeds 110.7 and wraps.
    const wrap = measure(set(content, size)).w > 1.35 * (width - 8);
    return box({ pad: [0, 4], align: [-1, 0] }, set(content, size, { wrap, maxLines: 2, shrink: true }));
  };
  const bold = { bold: true };
  const summed = { bold: true, fill: palette.totals };
  return {
    h: 20 * scale,
    ...(index % 2 === 1 && { fill: palette.zebra }),
    cells: [
      cell(formatMarkShort(pupil.rang?.rang), bold),
      nameCell(pupil.nom.trim(), widths.name),
      nameCell(pupil.prenoms.trim(), widths.firstNames),
      ...results.matieres.map(({ discipline, bareme }) =>
        cell(markBelow(bareme, pupil.notes[discipline], pupil.anciens_baremes?.[discipline])),
      ),
      cell(markBelow(totalOfSubjects(results.matieres), pupil.total, pupil.total_bareme), summed),
      cell(formatDecimalComma(pupil.moyenne.valeur), summed),
      cell(pupil.observation ?? '-'),
    ],
  };
}
