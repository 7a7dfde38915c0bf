/*
 * Checks the class list from the text of a single cell to the finished files. The first tests look
 * at the document built from pupil records, the next at the layout chosen for a given size, and
 * the last ones build real PDF and Word files and read their contents back. The helpers listOf and
 * pupils supply the input, with a fixed date so that ages don't drift.
 */
import type { PupilFields } from '../../data/records';
import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readOfficeFile } from '../../../testing/officeFile';
import { readPdf } from '../../../testing/readPdf';
import { buildClassListDocument, headcountText, type ClassListHeader } from './classListDocument';
import { chooseClassListLayout } from './classListLayout';
import { allPrintColumns, defaultPrintColumns, type PrintColumn } from './printColumns';

/**
 * The iepp and the head's name are empty so that the tests can see dotted lines printed in their
 * place.
 */
const header: ClassListHeader = {
  drena: 'Grand-Bassam',
  iepp: '',
  school: 'EPP Bétéville 1',
  className: 'CM1 A',
  schoolYear: '2025 - 2026',
  signatories: [
    { title: 'La tenante du cours', name: 'KOUASSI Amenan' },
    { title: 'Le Directeur', name: '' },
  ],
};
const listOf = (pupils: readonly PupilFields[], columns: readonly PrintColumn[] = allPrintColumns) =>
  buildClassListDocument(columns, pupils, header, '2026-10-05');
/**
 * The padded index makes alphabetical order the same as numeric order: without it, "Aya 10" would
 * sort before "Aya 2".
 */
const pupils = (count: number): PupilFields[] =>
  Array.from({ length: count }, (_, index) => ({
    nom: 'KOUADIO',
    prenoms: `Aya ${String(index).padStart(2, '0')}`,
    sexe: index % 2 ? 'F' : 'M',
    date_naissance: '2016-02-03',
  }));

// Dates in several notations come out in one form, but an impossible one such as 31/02/2015 is
// printed as typed. On 5 October 2026 a birth on 7 March 2015 gives 11; a birth in 1991 would give
// 35 and leaves the cell blank, as does a text that is no date.
test.each<[PrintColumn, unknown, string]>([
  ['matricule', ' 20341025K ', '20341025K'],
  ['matricule', null, ''],
  ['dateNaissance', '2015-3-7', '07/03/15'],
  ['dateNaissance', '7/3/2015', '07/03/15'],
  ['dateNaissance', '07.03.15', '07/03/15'],
  ['dateNaissance', '2015-03-07T00:00:00.000', '07/03/15'],
  ['dateNaissance', '31/02/2015', '31/02/2015'],
  ['age', '2015-03-07', '11'],
  ['age', '1991-03-07', ''],
  ['age', 'vers 2015', ''],
  ['genre', 'f', 'F'],
  ['genre', 'X', ''],
  ['scolariteClasse', 2, '2'],
  ['scolariteTotale', ' 5 ', '5'],
  ['nationalite', ' iv', 'IV'],
  ['sansExtrait', 'peut-être', ''],
])('the column %s prints %j as "%s"', (column, value, text) => {
  // Maps a column to the pupil field it reads where the two names differ; matricule and
  // nationalite fall through to their own name.
  const keys = { dateNaissance: 'date_naissance', age: 'date_naissance', genre: 'sexe', scolariteClasse: 'scolarite_classe', scolariteTotale: 'scolarite_totale', sansExtrait: 'sans_extrait' } as Record<string, string>; // prettier-ignore
  expect(listOf([{ nom: 'YAO', [keys[column] ?? column]: value }]).rows[0]!.texts[column]).toBe(text);
});

test('a pupil has the number of the class, and the headcount names whose gender is unknown', () => {
  // The line break inside a surname must become a single space, or it would split the row. The
  // first pupil has no sexe and is counted apart, so the three counts still add up to 3.
  const list = listOf([
    { nom: "N'Guessan", prenoms: 'Yao' },
    { nom: 'NZI', prenoms: 'Ève', sexe: 'm' },
    { nom: 'KOUAME \nYAO', prenoms: 'Aya', sexe: 'F' },
  ]);
  expect(list.rows.map(({ number, name }) => `${number} ${name}`)).toEqual([
    '1 KOUAME YAO Aya',
    "2 N'Guessan Yao",
    '3 NZI Ève',
  ]);
  expect(headcountText(list)).toBe('3 élèves (Masculin :\u00A01 · Féminin :\u00A01 · Genre non précisé :\u00A01)');
});

// Each row gives pupils, columns, then the expected pages, margin and font size. The default
// columns keep size 9 even for 77 pupils, with a smaller margin, whereas all columns go down to 7
// and still need a third page at 77.
test.each([
  [0, defaultPrintColumns, 1, 12, 9],
  [25, defaultPrintColumns, 1, 12, 9],
  [40, defaultPrintColumns, 2, 12, 9],
  [77, defaultPrintColumns, 2, 6, 9],
  [75, allPrintColumns, 2, 6, 7],
  [77, allPrintColumns, 3, 6, 7],
])('%i pupils with the columns %s take %i pages', (count, columns, pages, margin, size) => {
  const layout = chooseClassListLayout(listOf(pupils(count), columns));
  expect([layout.pages.length, layout.preset.margin, layout.preset.size]).toEqual([pages, margin, size]);
  const flags = [layout.landscape, layout.compact, layout.dense];
  // The limits are strict: 40 pupils are not yet compact. Dense needs both more than 70 pupils and
  // more than five columns, so 77 pupils with the default columns are compact but not dense.
  expect(flags).toEqual([columns.length > 5, count > 40, count > 70 && columns.length > 5]);
});

test('the PDF and the Word file hold the same pages', async () => {
  // The forty-first pupil pushes the list onto a second page, and the name's angle brackets and
  // ampersand would break the Word file's XML if they were not escaped.
  const list = listOf([...pupils(40), { nom: 'ZADI', prenoms: '<Éloi> & fils' }], defaultPrintColumns);
  const { pages, info } = await readPdf(await documents.build('classListPdf', list));
  expect(info).toMatchObject({
    Title: 'LISTE DES ÉLÈVES CM1 A',
    Keywords: 'presentation-validee-2026-10-22 liste-classe',
  });
  expect(pages).toHaveLength(2);
  expect(pages[0]!.text).toMatch(/^DRENAET : Grand-Bassam IEPP : ……………………… .*LISTE DES ÉLÈVES N° Nom et prénoms/);
  expect(pages[1]!.text).toMatch(/41 ZADI <Éloi> & fils La tenante du cours KOUASSI Amenan Le Directeur ………………………$/);
  expect(new Set(pages.flatMap(({ texts }) => texts.map(({ font }) => font)))).toEqual(
    new Set(['Poppins-Regular', 'Poppins-Bold']),
  );

  const word = readOfficeFile(await documents.build('classListDocx', list)).get('word/document.xml')!;
  const textsOf = (element: Element | Document) =>
    [...element.getElementsByTagName('w:t')].map((piece) => piece.textContent);
  const tables = [...word.getElementsByTagName('w:tbl')].map(textsOf);
  expect(tables).toHaveLength(4);
  const rowsOnFirstPage = chooseClassListLayout(list).pages[0]!.length;
  // Four cells a row, for number, name and the two default columns, with one more row for the
  // headings. The row count comes from the layout, which ties the Word file to the same page
  // division as the PDF.
  expect(tables[1]).toHaveLength(4 * (rowsOnFirstPage + 1));
  expect(tables[2]!.slice(-4)).toEqual(['41', 'ZADI <Éloi> & fils', '', '']);
  // Two pages need just one break, before the second.
  expect(word.getElementsByTagName('w:pageBreakBefore')).toHaveLength(1);
});

test('signatures that find no room take the last pupils with them', async () => {
  // One list for each count from 0 to 39, without optional columns; the first that takes more than
  // one page is the smallest class whose signatures no longer fit under the names.
  const lists = Array.from({ length: 40 }, (_, count) => listOf(pupils(count), []));
  const divided = lists.find((list) => chooseClassListLayout(list).pages.length > 1)!;
  const { pages } = await readPdf(await documents.build('classListPdf', divided));
  // The last page repeats the headings and carries three pupils above the signatures, so these
  // never stand on a page alone.
  expect(pages.at(-1)!.text).toMatch(
    /^N° Nom et prénoms(.* Aya ..){3} La tenante du cours KOUASSI Amenan Le Directeur …+$/,
  );
});
