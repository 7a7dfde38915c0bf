/*
 * Writes the table document as a Word file by joining strings of WordprocessingML, which are
 * packed at the end. Head, section tables and signatures are all Word tables, cut to the width
 * that the margins leave. Sections either follow one another with one set of signatures at the
 * end, or each begins a page with the heading repeated and signatures of its own. Word decides
 * where pages end, so keepWithNext ties the signatures to the last rows above them.
 */
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { cell, gridBorders, row, table } from '../../../documents/docx/wordTable';
import { handwriting } from '../../../documents/docx/handwriting';
import {
  hairLine,
  hairParagraph,
  paragraph,
  run,
  wordDocument,
  type ParagraphStyle,
} from '../../../documents/docx/wordXml';
import { headerLines, signedName, type DocumentSection, type KindergartenTableDocument } from './tableDocument';

const margin = 567;

export function writeKindergartenDocx(document: KindergartenTableDocument): Uint8Array<ArrayBuffer> {
  const { title, subtitle, sections, signatories, landscape = false, sectionPerPage } = document;
  // Upright this is 11906 - 1134 = 10772, across 16838 - 1134 = 15704. All column widths below are
  // parts of it.
  const width = (landscape ? 16838 : 11906) - 2 * margin;
  const signed = signatures(document, width);
  const heading = [
    head(document, width),
    line(title.toUpperCase(), 28, { bold: true, align: 'center' }),
    subtitle ? line(subtitle, 20, { align: 'center', after: 120 }) : '',
  ].join('');
  // The empty paragraph after a section's table does two things: it parts that table from the next
  // one, which Word would otherwise join to it, and it carries keepWithNext on from the last rows
  // to the signatures.
  const body = [
    heading,
    ...sections.flatMap((section, index) => [
      sectionPerPage && index > 0 ? hairLine({ pageBreakBefore: true }) + heading : '',
      section.name ? line(section.name, 21, { bold: true, after: 40, keepWithNext: true }) : '',
      tableOf(section, width, signatories.length > 0 && (sectionPerPage || index === sections.length - 1)),
      paragraph('', { before: 0, after: 120, keepWithNext: signatories.length > 0 }),
      sectionPerPage ? signed : '',
    ]),
    sectionPerPage ? '' : signed,
    hairParagraph,
  ];
  return buildDocxPackage(wordDocument(body, { landscape, margin }), { size: 20 });
}

/**
 * The caller's style is spread last, so it replaces the spacing and alignment given here.
 */
function line(content: string, size: number, { bold = false, ...style }: ParagraphStyle & { bold?: boolean }): string {
  return paragraph(run(content, { size, bold, colour: '000000' }), { before: 0, after: 0, align: 'left', ...style });
}

function head(document: KindergartenTableDocument, width: number): string {
  const half = width / 2;
  const cells = headerLines(document).map((lines) => {
    const texts = lines.map(([label, value]) =>
      paragraph(
        run(`${label} : `, { size: 20, bold: true, colour: '000000' }) + run(value, { size: 20, colour: '000000' }),
        { before: 0, after: 0, align: 'left' },
      ),
    );
    // The empty line leaves room below the head, and gives the cell a paragraph even when none of
    // its values is known: Word does not accept a cell without one.
    return cell(half, texts.join('') + line('', 20, {}));
  });
  return table([half, half], [row(cells)]);
}

/** `isSigned`: its last rows stay on the page of the signatures. */
function tableOf({ columns, rows, summed }: DocumentSection, width: number, isSigned: boolean): string {
  const shares = columns.reduce((sum, { share }) => sum + share, 0);
  // Shares are relative, whatever their sum. Rounding down keeps the columns within the page:
  // three equal ones on 10772 get 3590 each, and 2 are left over.
  const widths = columns.map(({ share }) => Math.floor((share / shares) * width));
  const header = columns.map(({ title }, index) =>
    cell(widths[index]!, line(title, 18, { bold: true, align: 'center' }), { fill: 'E6E6E6' }),
  );
  const lines = rows.map((texts, place) => {
    const bold = summed && place === rows.length - 1;
    // The last two rows, or the only one, hold on to what follows, so that signatures don't stand
    // alone on a page. With 60 rows these are places 58 and 59.
    const keepWithNext = isSigned && place >= rows.length - 2;
    return row(
      texts.map((content, index) => {
        const align = columns[index]?.centred ? 'center' : 'left';
        return cell(
          widths[index]!,
          typeof content === 'string'
            ? line(content, 18, { align, bold, keepWithNext })
            : paragraph(handwriting(content, 71), { keepWithNext }),
        );
      }),
      { whole: true },
    );
  });
  return table(widths, [row(header, { header: true }), ...lines], {
    borders: gridBorders({ size: 6, colour: '404040' }),
  });
}

function signatures({ signatories }: KindergartenTableDocument, width: number): string {
  if (signatories.length === 0) return '';
  const widths = signatories.map(() => Math.floor(width / signatories.length));
  const centred = { align: 'center' } as const;
  // For the titles and the empty lines to sign on: they stay with the row of names below. The
  // names end the chain and don't have it.
  const above = { ...centred, keepWithNext: true };
  const titles = signatories.map(({ title }, index) =>
    cell(widths[index]!, line(title, 20, { ...above, bold: true }) + line('', 20, above).repeat(3)),
  );
  // The names have a row of their own, so they stand level even where one title takes more lines
  // than another.
  const names = signatories.map(({ name }, index) => cell(widths[index]!, line(signedName(name), 20, centred)));
  return table(widths, [row(titles, { whole: true }), row(names, { whole: true })]);
}
