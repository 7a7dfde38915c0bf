/*
 * Lays out the single page that tells parents how their child did in one evaluation. The typeface
 * is loaded first, since every block sets its texts with `set`; the pupil's row is then looked up
 * once and handed to the blocks that need it. All blocks but the signatures are stacked in one
 * column, and the two parts are measured separately. `transcriptPageTemplate` puts the signatures
 * at the foot of the page and scales both parts down together where they are too high for it.
 */
import type { PupilEvaluationRow } from '../../core/classResults';
import type { PdfContent, Workshop } from '../../documents/builder';
import { box, column, flex, photo, readPicture, row, space, table, type Node } from '../../documents/pdf';
import { documentTitleStamp } from '../../documents/printedText';
import type { PupilResultDocument } from './documentData';
import { monthlyNote } from './frame/classStatistics';
import { circledIcon, schoolHeaderBlock, titleStamp } from './frame/headerBlocks';
import { labelled, pdfPanel } from './frame/panels';
import { palette } from './frame/palette';
import { pdfSignatureSection } from './frame/signatures';
import { transcriptPageTemplate, laidOut, marksNotice, transcriptPageBackground } from './frame/transcriptPage';
import { loadTypeset, type Typeset } from './frame/typesetting';
import { fullNameOf, genderText } from './pupilIdentity';
import { pupilMarkRows, pupilResultOf, pupilResultTexts } from './pupilResultTexts';
import { compositionTitle, formatDecimalComma, isMonthlyComposition } from './resultTexts';

/** "RÉSULTAT DE COMPOSITION": one pupil in one evaluation, for the parents. */
export async function pupilResultPdf(data: PupilResultDocument, workshop: Workshop): Promise<PdfContent> {
  const set = await loadTypeset(workshop);
  const { head, results } = data;
  const pupil = pupilResultOf(data);
  // Kept in a variable because it serves twice: as the top of the column, and to be measured
  // below, so that the waves behind the page start lower when the school's lines are higher.
  const school = schoolHeaderBlock(set, head);
  const content = column(
    [
      school,
      space(12),
      titleStamp(set, 'RÉSULTAT DE COMPOSITION', `${compositionTitle(results)} — Classe de ${head.className}`, 22),
      space(12),
      ...marksNotice(set, head.notice),
      identity(set, data, pupil),
      space(10),
      marks(set, data, pupil),
      space(10),
      outcome(set, data, pupil),
      space(10),
      statistics(set, data),
      ...(isMonthlyComposition(results) ? [space(6), set(monthlyNote, 8.5, { colour: palette.muted })] : []),
      space(10),
    ],
    { cross: 'stretch' },
  );
  // `laidOut` fixes each part at the width of the page and gives its height, which the template
  // adds up. A long list of subjects therefore makes the page smaller and never starts a second
  // one.
  const layout = transcriptPageTemplate({
    content: [laidOut(content)],
    closing: laidOut(pdfSignatureSection(set, head, 46)),
    waves: transcriptPageBackground(laidOut(school).h),
  });
  return { layouts: [layout], info: { title: documentTitleStamp('resultat-eleve') } };
}

function identity(set: Typeset, { head, photo: bytes }: PupilResultDocument, pupil: PupilEvaluationRow): Node {
  // Without bytes nothing is read, and where there is no picture in the end the person icon takes
  // its place.
  const picture = bytes && readPicture(bytes);
  return pdfPanel(
    8,
    row(
      [
        picture ? photo(picture, 54, 54, { radius: 27 }) : circledIcon('person', 46),
        space(12),
        flex(
          1,
          column(
            [
              labelled(set, 'Élève', fullNameOf(pupil), { size: 12, bold: true }),
              row(
                [
                  flex(3, labelled(set, 'Genre', genderText(pupil))),
                  flex(5, labelled(set, 'Classe', head.className)),
                  space(8),
                  flex(2, labelled(set, 'Niveau', head.level)),
                ],
                { cross: 'center' },
              ),
            ],
            { cross: 'stretch', gap: 3 },
          ),
        ),
      ],
      { cross: 'center' },
    ),
  );
}

const grid = { line: '#CCCCCC', header: '#1F7A3D', shade: '#F5F5F5', total: '#E6F4EA' } as const;

function marks(set: Typeset, data: PupilResultDocument, pupil: PupilEvaluationRow): Node {
  const line = { width: 0.5, colour: grid.line };
  // The last row is styled as the total below, so `pupilMarkRows` has to end with it.
  const rows = pupilMarkRows(data, pupil);
  // The total counts as a row, so ten rows are nine subjects and the total. Each row then loses 3
  // of padding, 30 over the ten, and the plain text goes from 11 to 10.
  const dense = rows.length > 9;
  // The first column is set to the left and the others are centred. Bold cells, which are the
  // header and the total, stay at 10.5 whether or not the table is dense. Without a colour the key
  // is left out, and the default of `Typeset` applies.
  const cells = (texts: readonly string[], bold: boolean, colour?: string) =>
    texts.map((content, index) =>
      box(
        { pad: [dense ? 3 : 4.5, 8], align: [index === 0 ? -1 : 0, 0] },
        set(content, bold ? 10.5 : dense ? 10 : 11, { bold, ...(colour && { colour }) }),
      ),
    );
  return table({
    columns: [{ flex: 5 }, { flex: 2 }, { flex: 2 }],
    lines: { outer: line, inner: line },
    header: { fill: grid.header, cells: cells(['Matière', 'Note', 'Sur'], true, palette.white) },
    rows: rows.map((texts, index) => {
      const isTotal = index === rows.length - 1;
      // The total's colour goes before the stripes. Of six rows, those at index 1 and 3 are shaded
      // and the one at index 5 is the total.
      const fill = isTotal ? grid.total : index % 2 === 1 ? grid.shade : undefined;
      return { ...(fill && { fill }), cells: cells(texts, isTotal) };
    }),
  });
}

/**
 * Each pair of label and value gets an equal share of the width, so the number of pairs that
 * `pupilResultTexts` returns decides the number of columns.
 */
function outcome(set: Typeset, data: PupilResultDocument, pupil: PupilEvaluationRow): Node {
  return pdfPanel(
    8,
    row(
      pupilResultTexts(data, pupil).map(([label, value]) =>
        flex(
          1,
          column(
            [
              set(label, 9.5, { bold: true, colour: palette.deepGreen, align: 'center' }),
              space(2),
              set(value, 13, { bold: true, colour: palette.green, align: 'center' }),
            ],
            { cross: 'center' },
          ),
        ),
      ),
    ),
  );
}

/**
 * The averages stand here without the base they are out of, unlike in `classStatistics`. A missing
 * count of ranked pupils is printed as 0.
 */
function statistics(set: Typeset, { results: { statistiques: figures } }: PupilResultDocument): Node {
  const tile = (label: string, value: string, colour: string) =>
    flex(
      1,
      box(
        { fill: palette.zebra, radius: 7, pad: [6, 4] },
        column([set(label, 8.5, { colour: palette.muted }), set(value, 12, { bold: true, colour })], {
          cross: 'center',
        }),
      ),
    );
  // The four tiles are equally wide, with three gaps of 6 between them, so 18 of the width goes to
  // the gaps.
  return row(
    [
      tile('Élèves classés', String(figures.effectif_classe ?? 0), palette.text),
      tile('Moyenne de la classe', formatDecimalComma(figures.moyenne_classe), palette.text),
      tile('Plus forte moyenne', formatDecimalComma(figures.plus_forte), palette.text),
      tile('Plus faible moyenne', formatDecimalComma(figures.plus_faible), palette.red),
    ],
    { gap: 6 },
  );
}
