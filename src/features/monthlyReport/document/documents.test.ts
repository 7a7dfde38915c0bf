/*
 * Builds the monthly report as Word and as PDF and reads the bytes back, so the checks see what a
 * reader of the document gets. The Word tests unpack word/document.xml and compare paragraphs,
 * table rows and column widths; the PDF test compares the text, font and size of what stands on
 * the pages. Record, model, official texts and writer thus run together in each case. Tables are
 * addressed by their position in the document, so a table added or moved before them shifts the
 * expected indexes.
 */
import { expect, test } from 'vitest';
import { filledReport } from '../../../../testing/directorWithReports';
import { documents } from '../../../../testing/documents';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import { normalizeReportContent } from '../content/reportContent';
import type { MonthlyReportRecord } from '../content/reportRecord';

/**
 * The cases spread this record and override parts of it. 10:00 UTC is still 31 October from UTC-10
 * to UTC+13, which matters because the date is printed in local time.
 */
const finalised: MonthlyReportRecord = {
  ...{ id: 'v1', mois: '2026-10', version: 1, statut: 'FINALISE', finalise_le: '2026-10-31T10:00:00Z' },
  contenu: filledReport(),
};

/**
 * Gives the parsed XML for structural checks, the tables as rows of cell texts joined by `|`, and
 * the text of each paragraph, those inside table cells included.
 */
async function word(record: MonthlyReportRecord) {
  // The Word file is a package of several entries; the body text is in this one.
  const document = readOfficeFile(await documents.build('monthlyReportDocx', record)).get('word/document.xml')!;
  const textsOf = (parent: Element | Document, tag: string) =>
    [...parent.getElementsByTagName(tag)].map((one) => one.textContent ?? '');
  // An empty cell still leaves its `|`, so a row of nine cells has eight of them, whatever was
  // filled in.
  const tables = [...document.getElementsByTagName('w:tbl')].map((table) =>
    [...table.getElementsByTagName('w:tr')].map((row) => textsOf(row, 'w:tc').join('|')),
  );
  return { document, tables, lines: textsOf(document, 'w:p') };
}

test('an empty draft says what is to be filled, a final report what was not', async () => {
  // Without a status the record counts as a draft, and normalizing `{}` gives the writer a full
  // content shape with nothing answered.
  const empty = { mois: '2026-10', contenu: normalizeReportContent({}) };
  const draft = await word(empty);
  expect(draft.lines).toEqual(
    expect.arrayContaining([
      'DOCUMENT DE TRAVAIL (brouillon non finalisé)',
      'Remarques particulières : À renseigner',
      `Fait à ${'.'.repeat(20)}, le ....../....../........`,
    ]),
  );
  // Index 0 is the letterhead, which is a table too; index 2 holds the enrolment and its last row
  // the total. Unknown counts read `?` here and `—` in the final report below.
  expect(draft.tables[2]!.at(-1)).toBe('TOTAL GÉNÉRAL|?|?|?|?|?|?');
  expect(draft.tables[3]![1]).toBe('|À renseigner|||||||');
  // Row 0 of a table is its header, so `table[1]` is the first line of data: three empty tables
  // carry this sentence in place of data.
  expect(draft.tables.filter((table) => table[1] === 'Aucun besoin signalé||')).toHaveLength(3);

  // The order of the spreads matters: `empty` replaces the filled content, while version 1 and the
  // date of finalising stay from `finalised`.
  const final = await word({ ...finalised, ...empty, statut: 'REMPLACE', motif_correction: 'Effectif du CM2' });
  expect(final.lines).toEqual(
    expect.arrayContaining([
      'Version 1 finalisée le 31/10/26, remplacée par une version corrigée',
      'Version corrigée : Effectif du CM2',
    ]),
  );
  // An unanswered remark disappears from a final report altogether, while the draft above keeps
  // the line with "À renseigner".
  expect(final.lines.filter((line) => line.startsWith('Remarques'))).toEqual([]);
  expect(final.tables[2]!.at(-1)).toBe('TOTAL GÉNÉRAL|—|—|—|—|—|—');
});

test('the Word file counts, names and keeps what was typed', async () => {
  // Characters with a meaning in XML, a control character and a line break, all in one text. The
  // first must survive, the control character is dropped, and the break leaves no character in the
  // text read back.
  const report = filledReport('A & B <c>\u0007\nsuite');
  // Five boys typed against four computed makes each level that uses this line a manual
  // correction; with no justification given, the line about corrections ends in "Non renseigné".
  const line = { garcons: 5, filles: 6, redoublants: 0, abandons: 0, calcul: { garcons: 4 } };
  const { document, tables, lines } = await word({
    ...finalised,
    contenu: normalizeReportContent({
      ...report,
      effectifs: {
        ...report.effectifs,
        maternelle: true,
        lignes: [...report.effectifs.lignes, ...['PS', 'MS', 'GS'].map((niveau) => ({ niveau, ...line }))],
      },
      personnel: { lignes: [{ nom: 'AKA Prisca', statut: 'benevole', matricule: '12' }] },
      classes: [{ nom: 'CM1 A', niveau: 'CM1', effectif: 42, double_vacation: true }],
    }),
  });
  // One header, three kindergarten levels, their total at index 4, six rows at 5 to 10 and the
  // general total at index 11. Kindergarten adds up to 3 × 5 = 15 boys and 3 × 6 = 18 girls, and
  // stays out of the primary total, where 252 - 18 repeaters gives 234.
  expect(tables[2]).toHaveLength(12);
  expect([tables[2]![4], tables[2]![11]]).toEqual([
    'Total maternelle|15|18|33|0|33|0',
    'TOTAL GÉNÉRAL (primaire)|120|132|252|18|234|0',
  ]);
  // The number typed for this volunteer is expected to be absent from the row.
  expect(tables[3]![1]).toBe('1|AKA Prisca||Bénévole|||||');
  // The last three cells are J, DV and DF; a cross stands for a profile that is set.
  expect(tables[4]![1]).toBe('CM1 A|CM1|42||X|');
  expect(lines).toEqual(
    expect.arrayContaining([
      'Corrections manuelles (PS, MS, GS) : Non renseigné',
      'Bilan général du mois : A & B <c>suite',
    ]),
  );
  // the box for the inspector never stands on a page without the signature, nor an empty page after it
  const paragraphs = [...document.getElementsByTagName('w:p')];
  // From the line with place and date to the end, without the tiny closing paragraph after the
  // last table.
  const end = paragraphs.slice(
    paragraphs.findIndex((one) => one.textContent.startsWith('Fait à')),
    -1,
  );
  // The five are the place and date, the signatory, the director, the header of the box and its
  // empty row. One link missing in this chain would let Word break the page there.
  expect(end.map((one) => one.getElementsByTagName('w:keepNext').length)).toEqual(Array(5).fill(1));
  const widths = [...document.getElementsByTagName('w:tblGrid')].map((grid) =>
    [...grid.getElementsByTagName('w:gridCol')].map((column) => Number(column.getAttribute('w:w'))),
  );
  // The letterhead is skipped. Each list is a table's relative widths scaled to 9638 and rounded.
  expect(widths.slice(1, 4)).toEqual([
    [4078, 5560],
    [1606, 1236, 1236, 1236, 1359, 1606, 1359],
    [459, 2387, 551, 1193, 918, 734, 918, 1193, 1285],
  ]);
});

test('the PDF names its pages and repeats the head of a divided table; long texts go on', async () => {
  const report = filledReport('Un long bilan, ligne après ligne. '.repeat(120));
  // Sixty lines force the staff table over a page break, which the check for its repeated header
  // needs.
  const personnel = { ...report.personnel, lignes: Array.from({ length: 60 }, () => report.personnel.lignes[0]!) };
  // Version and date of finalising stay in the record, so this also shows that the status decides
  // what is a draft.
  const { pages, info } = await readPdf(
    await documents.build('monthlyReportPdf', { ...finalised, statut: 'BROUILLON', contenu: { ...report, personnel } }),
  );
  expect(info['Title']).toBe('Rapport mensuel du directeur');
  expect(pages.length).toBeGreaterThan(2);
  pages.forEach(({ text }, index) => {
    expect(text).toContain(`Page ${index + 1}/${pages.length}`);
    // The running title is missing on the first page, where the letterhead already names the
    // school and the month.
    expect(text.includes('Rapport mensuel · EPP Cocody 3 · octobre 2026')).toBe(index > 0);
  });
  expect(pages[0]!.text).toContain('Document de travail : rapport non finalisé');
  expect(pages.filter(({ text }) => text.includes('NOM ET PRÉNOMS')).length).toBeGreaterThan(1);
  // A heading inside a section, not a section title: it is set in bold at 9 points, where titles
  // have 10.
  const heading = pages.flatMap(({ texts }) => texts).find(({ text }) => text.startsWith('C2. Locaux'))!;
  expect([heading.font, Math.round(heading.size)]).toEqual([expect.stringContaining('Bold'), 9]);
});
