/*
 * Lays out one month's register and hands the result over as PDF content. `fitRegister` tries
 * arrangements through the function that `arranging` returns, each giving a complete layout whose
 * probes tell on which page the rows and the end have landed. Whatever does not depend on the
 * arrangement is prepared once, outside that function, because it may run several times for one
 * document.
 */
import { monthAndYear } from '../../../core/days';
import type { PdfContent, Workshop } from '../../../documents/builder';
import {
  A4_LANDSCAPE,
  box,
  column,
  flow,
  measure,
  memo,
  pageBreak,
  probe,
  space,
  text,
  type Layout,
} from '../../../documents/pdf';
import { loadPdfFonts } from '../../../documents/pdf/fonts';
import { documentTitleStamp } from '../../../documents/printedText';
import { closingBlock } from './closingBlock';
import { fitRegister, type Arrangement } from './fitting';
import { columnsOf, gridHeader, gridRow } from './grid';
import { legend, pageHeader } from './pageHeader';
import { cleanText, colours, type Fonts, type RegisterDocument } from './registerDocument';

/** The attendance register of one month, as large as its pages allow. */
export async function registerPdf(document: RegisterDocument, { face }: Workshop): Promise<PdfContent> {
  const fonts = await loadPdfFonts(face);
  const { header, model } = document;
  return {
    layouts: [fitRegister(model.rows.length, arranging(document, fonts))],
    info: {
      title: `Registre d'appel – ${cleanText(header.className)} – ${monthAndYear(model.month)}`,
      keywords: documentTitleStamp('registre-appel-mensuel'),
    },
  };
}

function arranging(document: RegisterDocument, fonts: Fonts): (arrangement: Arrangement) => Layout {
  const { rows } = document.model;
  // Widest name per point of type: measured at size 10 and divided by 10, so each scale can derive
  // its column without measuring again. The leading 0 keeps the result finite when there are no
  // rows.
  const nameWidth = Math.max(
    0,
    ...rows.map(({ name }) => measure(text(cleanText(name), { face: fonts.bold, size: 10 })).w / 10),
  );
  // Both forms of the end are built beforehand and kept by their `compact` flag, so a trial merely
  // picks one.
  const closings = new Map([true, false].map((compact) => [compact, memo(closingBlock(document, fonts, compact))]));
  const foot = memo(legend(fonts));
  const empty = box({ pad: 8 }, text('Aucun élève dans la classe pendant ce mois.', { face: fonts.regular, size: 9, colour: colours.note })); // prettier-ignore

  return ({ scale, compact, carried }) => {
    const columns = columnsOf(document.model, scale, nameWidth);
    const head = gridHeader(document.model, columns, fonts);
    // Probed before the split, so a carried row keeps its index and its key. The keys are a
    // contract with `fitRegister`: renaming them here alone would break its questions about pages.
    const lines = rows.map((row, index) => probe(`row-${index}`, gridRow(document.model, row, index, columns, fonts)));
    // Takes the last rows out of `lines`: with 60 rows and 4 carried, 0 to 55 stay and 56 to 59
    // leave. With 0 carried nothing is removed. `carried` must not exceed the number of rows, as a
    // negative start would count from the end.
    const together = lines.splice(lines.length - carried);
    // The column heads belong to the header, so they return on every page. Carried rows follow a
    // page break as one column, directly before the end, so that signatures and totals do not
    // stand without pupils.
    return flow({
      format: { ...A4_LANDSCAPE, margin: 20 },
      header: (info) => column([pageHeader(document, info, fonts), head], { cross: 'stretch' }),
      footer: () => foot,
      body: [
        ...lines,
        ...(together.length > 0 ? [pageBreak, column(together, { cross: 'stretch' })] : []),
        ...(rows.length === 0 ? [empty] : []),
        probe('closing', column([space(compact ? 6 : 12), closings.get(compact)!], { cross: 'stretch' })),
      ],
    });
  };
}
