/*
 * Lays out the printed month as one column: a bordered head, the discipline table and the
 * signatures. `layoutMonthlyDistribution` works out a second, gentler scale for the identity lines
 * and the signatures, while the table takes the look unchanged. Most texts that are missing are
 * replaced by dots, which leaves room to write them by hand. No state is kept between calls: the
 * same model, fonts and look give the same page.
 */
import { box, column, flex, row, space, text, type Node } from '../../../documents/pdf';
import type { PdfFontSet } from '../../../documents/pdf/fonts';
import { MonthTable, type Look } from './monthTable';
import type { MonthlyDistributionModel, Signature } from './printedMonth';

const green = '#17463F';
/**
 * A value of spaces alone counts as missing and gives the dots too; any other loses its outer
 * spaces.
 */
const orDots = (value: string): string => value.trim() || '…'.repeat(11);
const ink = '#111111';

/** The whole page: head, table and signatures, as high as the look makes it. */
export function layoutMonthlyDistribution(document: MonthlyDistributionModel, fonts: PdfFontSet, look: Look): Node {
  const { scale, compact } = look;
  // The head grows less than the table, which holds what is read.
  const headScale = scale < 1 ? scale : (scale - 1) * 0.4 + 1;
  return column(
    [
      head(document, fonts, look, headScale),
      space((compact ? 5 : 10) * headScale),
      new MonthTable(document, fonts, look).node,
      ...signatures(document.signatures, fonts, compact, headScale),
    ],
    { cross: 'stretch' },
  );
}

/**
 * Two scales meet here: `headScale` sizes the identity lines, the look's own scale the titles,
 * gaps and frame padding. At scale 1.5 the former are 10.5 × 1.2 = 12.6 high, and a title that is
 * not compact 26 × 1.5 = 39.
 */
function head(document: MonthlyDistributionModel, { regular, bold }: PdfFontSet, look: Look, headScale: number): Node {
  const { scale: x, compact } = look;
  const lines = { lineHeight: 1.05 };
  const pdfIdentityLine = (label: string, value: string) =>
    box(
      { pad: [0, 0, 2.5 * headScale, 0] },
      text(
        [
          { text: `${label} : `, face: bold, colour: green },
          { text: orDots(value), face: regular, colour: ink },
        ],
        { face: bold, size: 10.5 * headScale },
        lines,
      ),
    );
  const strong = (content: string, size: number, colour = green) =>
    text(content, { face: bold, size: size * x, colour }, lines);
  // A blank `sector` drops its line altogether, whereas the other three identity lines stay, with
  // dots. `schoolYear` loses its spaces: `2026 - 2027` is printed `2026-2027`.
  const { iepp, sector, school, className, month, schoolYear } = document;
  return box(
    { border: { width: 0.9, colour: '#1E5A52' }, radius: 12, pad: [(compact ? 5 : 10) * x, 14 * x] },
    row(
      [
        flex(
          34,
          column([
            pdfIdentityLine('IEP', iepp),
            ...(sector.trim() ? [pdfIdentityLine('S/PÉDAGOGIQUE', sector)] : []),
            pdfIdentityLine('ÉCOLE', school),
            pdfIdentityLine('CLASSE', className),
          ]),
        ),
        space(8 * x),
        flex(
          38,
          column(
            [
              strong('RÉPARTITION', compact ? 21 : 26),
              strong('MENSUELLE', compact ? 21 : 26),
              space((compact ? 3 : 6) * x),
              box(
                { fill: '#C7E2D8', radius: 12, pad: [4 * x, 24 * x] },
                strong(`Mois de : ${month || '……………………'}`, 11.5),
              ),
            ],
            { cross: 'center' },
          ),
        ),
        space(8 * x),
        flex(
          28,
          column(
            [
              strong('Année Scolaire', 10.5),
              space(2 * x),
              strong(schoolYear.replace(/\s/g, '') || '202…-202…', 16, '#9A7426'),
            ],
            { cross: 'center' },
          ),
        ),
      ],
      { cross: 'center' },
    ),
  );
}

/**
 * Without signatories nothing is returned, not even the gap above the row. `x` is the head's scale
 * here, not the look's.
 */
function signatures(people: readonly Signature[], { bold }: PdfFontSet, compact: boolean, x: number): Node[] {
  if (people.length === 0) return [];
  const style = { face: bold, size: 10 * x, colour: green };
  // Wrapping is on only for a known name, of two lines at most; the dots that replace a blank one
  // are not to be broken.
  const pdfSignatureBlock = ({ caption, name }: Signature) =>
    box(
      { fill: '#D7E9E2', radius: 10, pad: [(compact ? 5 : 9) * x, 10 * x] },
      column(
        [
          text(caption, style, { lineHeight: 1.05 }),
          space((compact ? 20 : 26) * x),
          text(orDots(name), style, {
            lineHeight: 1.05,
            wrap: !!name.trim(),
            maxLines: 2,
            shrink: true,
            align: 'center',
          }),
        ],
        { cross: 'center' },
      ),
    );
  const [first, second] = people;
  // Two blocks have an empty part between them: 10, 9 and 10 shares, so each block takes 10/29 of
  // the width and the row needs no gap of its own. Any other number shares the width equally, and
  // a single block fills it.
  const blocks =
    people.length === 2
      ? [flex(10, pdfSignatureBlock(first!)), flex(9), flex(10, pdfSignatureBlock(second!))]
      : people.map((person) => flex(1, pdfSignatureBlock(person)));
  return [space((compact ? 5 : 8) * x), row(blocks, { gap: people.length === 2 ? 0 : 12 * x })];
}
