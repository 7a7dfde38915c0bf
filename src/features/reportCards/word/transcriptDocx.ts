/*
 * Writes a pupil's year as a portrait Word file from the same transcriptTexts as the PDF. Unlike
 * the PDF, nothing is measured here: Word breaks the pages, so the code only tightens the tables
 * by row count and asks for certain blocks to stay together.
 */
import type { TranscriptDocument } from '../documentData';
import { signaturesWithVisa } from '../frame/signatures';
import { birthDateText, fullNameOf, genderText, orDash } from '../pupilIdentity';
import { transcriptTexts } from '../transcriptData';
import { documentHead } from './documentHead';
import { docxParagraph, docxTable, portraitWidth, signatureTables, wordFile } from './wordBlocks';

/** A pupil's transcript as a Word file. */
export function transcriptDocx(data: TranscriptDocument): Uint8Array<ArrayBuffer> {
  const { head, pupil } = data;
  const texts = transcriptTexts(data);
  // In twentieths of a point, above and below each text: 8 subjects and 3 months keep 2 points,
  // one more month brings 0.7.
  const air = texts.subjects.length + texts.months.length > 11 ? 14 : 40; // it shall stay on one page
  // Kept with what follows, so that a heading does not end a page.
  const heading = (text: string) => docxParagraph(text, { bold: true, size: 20, keepWithNext: true });
  // Label and value tables, with the value column twice as wide and no header row.
  const pairs = (rows: readonly (readonly string[])[]) =>
    docxTable(rows, portraitWidth, { header: false, left: [0, 1], shares: [1, 2], air });
  // The appreciation is kept with the signatures, whose three rows hold together too.
  return wordFile([
    ...documentHead('RELEVÉ DE NOTES', head),
    pairs([
      ['Élève', fullNameOf(pupil)],
      ['Classe', head.className],
      ['Niveau', head.level],
      ['Genre', genderText(pupil)],
      ['Matricule', orDash(pupil.matricule)],
      ['Né(e) le', birthDateText(pupil.date_naissance)],
    ]),
    docxTable(
      [
        ['Matière (barème)', ...texts.evaluations],
        ...texts.subjects.map(({ name, marks }) => [name, ...marks]),
        [`Moyenne (/${head.base})`, ...texts.averages],
        ['Rang', ...texts.ranks],
      ],
      portraitWidth,
      { left: [0], shares: [1.8, ...texts.evaluations.map(() => 1)], air },
    ),
    pairs(texts.summary),
    ...(texts.incomplete ? [docxParagraph(texts.incomplete)] : []),
    ...(texts.months.length > 0
      ? [
          heading('Compositions mensuelles'),
          docxTable([['Mois', 'Moyenne', 'Rang', 'Observation'], ...texts.months], portraitWidth, { air }),
          docxParagraph('Les compositions mensuelles ne comptent pas dans la moyenne générale.'),
        ]
      : []),
    heading('Appréciation générale'),
    docxParagraph(texts.appreciation, { keepWithNext: true }),
    ...signatureTables(signaturesWithVisa(head), portraitWidth),
  ]);
}
