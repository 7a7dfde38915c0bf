/*
 * Checks the recapitulative table from the counts to the finished files. Small classes go through
 * recapOf, and their rows are compared as short strings of label, boys, girls and total. Larger
 * ones are built as PDF and Word, then read back to see that no pupil is lost and that the page
 * count holds. The last test covers the typed songs and poems kept in the preferences.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readOfficeFile } from '../../../testing/officeFile';
import { readPdf } from '../../../testing/readPdf';
import { simulatedPhone } from '../../platform/simulated/simulatedPhone';
import { notCounted, recapOf, type RecapClass } from './classRecap';
import {
  countCellText,
  fitFontSize,
  fitLine,
  recapHeaderEntries,
  signatureBoxes,
  type RecapDocumentInput,
} from './recapContent';
import { loadRecapEntries, recapEntriesKey, saveRecapEntries } from './recapEntries';

/**
 * The day is fixed so that ages do not drift. Those expected below equal 2027 less the year of
 * birth: 2019 gives 8, although that pupil is still 7 on this day.
 */
const today = '2026-10-05';
const recapFor = (pupils: RecapClass['pupils'], given: Partial<RecapClass> = {}) =>
  recapOf({ level: 'CM1', name: 'CM1 A', schoolYear: '2026-2027', pupils, ...given }, today);
/**
 * Rows that count nobody are dropped, which keeps the expected lists short.
 */
const figures = (rows: ReturnType<typeof recapOf>['ageRows']) =>
  rows.filter(({ total }) => total > 0).map(({ label, boys, girls, total }) => [label, boys, girls, total].join(' '));

// Four pupils, each a case: A is a girl with everything noted, B a boy with another date format
// and a number given as text, C has no sex and an unreadable « deux », D has only a sex.
test('the figures of a class', () => {
  const pupils = [
    { nom: 'A', sexe: 'F', date_naissance: '2019-05-01', scolarite_classe: 2, nationalite: 'ET', sans_extrait: 'OUI' },
    {
      nom: 'B',
      sexe: 'M',
      date_naissance: '01/02/2023',
      scolarite_classe: '1',
      nationalite: 'IV',
      sans_extrait: 'NON',
    },
    { nom: 'C', sexe: '', date_naissance: '2010-05-01', scolarite_classe: 'deux' },
    { nom: 'D', sexe: 'M' },
  ];
  const recap = recapFor(pupils);
  expect(figures(recap.ageRows)).toEqual(['8 ans 0 1 1', 'Autres âges 1 0 2', 'TOTAL (1 sans âge) 1 1 3']);
  // 13 age rows and 7 headcount rows make 20; without the last four, on nationality and
  // certificate, 16 are left. Their figures cover only some of the pupils, so a dash is expected
  // in place of each number.
  expect(
    [...recap.ageRows, ...recap.headcountRows].slice(0, -4).map((row) => countCellText(row.total, true, row)),
  ).toEqual(Array.from({ length: 16 }, () => '–'));
  expect(figures(recap.headcountRows)).toEqual([
    'Non Redoublant(e)s 1 0 1',
    'Redoublant(e)s 0 1 1',
    'TOTAL (2 sans scolarité) 1 1 2',
    'Ivoiriens 1 0 1',
    'Étrangers 0 1 1',
    'Ayant Extrait 1 0 1',
    'Sans Extrait 0 1 1',
  ]);
  expect(notCounted(recap)).toEqual([
    ...['1 élève sans âge', '2 élèves sans scolarité en classe', '2 élèves sans nationalité'],
    "2 élèves sans information sur l'extrait",
  ]);
  // D alone has nothing noted, so the rows on years are both partial and unknown. The empty text
  // expected here shows that unknown wins over the dash.
  const unknown = recapFor(pupils.slice(3)).headcountRows; // « Ivoiriens 0 » would be signed
  expect(unknown.map((row) => countCellText(row.total, false, row))).toEqual(unknown.map(() => ''));
  // A is 8, a usual age: eleven ages and the total make 12 rows, without one for other ages.
  expect(recapFor(pupils.slice(0, 1)).ageRows).toHaveLength(12);
  // In a kindergarten level the ages run from 3 to 8, so B, aged 4, leaves the other ages for a
  // row of his own and C, aged 17, stays there alone.
  const section = recapFor(pupils, { level: 'PS', name: 'Les petits' });
  expect(figures(section.ageRows)).toEqual([
    '4 ans 1 0 1',
    '8 ans 0 1 1',
    'Autres âges 0 0 1',
    'TOTAL (1 sans âge) 1 1 3',
  ]);
});

// The level is looked for in the level field, then in the name, ignoring spaces and case. GS is no
// primary level, so it is shown as given and has no number.
test.each([
  [{ level: '', name: 'cm 2 b' }, 'CM2', 6],
  [{ level: '', name: 'Classe A' }, 'Classe A', undefined],
  [{ level: 'GS', name: 'Les petits' }, 'GS', undefined],
])('the level of %o', (given, levelLabel, levelNumber) => {
  expect(recapFor([], given)).toMatchObject({ levelLabel, levelNumber });
});

// The rows show the order in which a long name gives way: first the size, from 8.5 down to 7, then
// the width of the letters, down to 85 %, and last the space between them.
test.each([
  [30, 61, 7.5, 100, 0],
  [38, 61, 7, 89, 0],
  [38, 66, 7, 97, 0],
  [45, 61, 7, 85, 0.46],
  [0, 61, 8.5, 100, 0],
])('%i capitals in a column of %i mm', (count, column, size, scale, tightening) => {
  const name = 'A'.repeat(count);
  const fitted = fitLine(name, column);
  expect(fitted).toMatchObject({ size, widthScale: scale });
  expect(fitted.tightening).toBeCloseTo(tightening, 2);
  expect(fitFontSize(name, column, 6)).toBe(6);
});

/**
 * The signatories are called « other » so that a name taken from them instead of from teacher or
 * director would show in the boxes.
 */
const input: RecapDocumentInput = {
  ...{ drena: '', iepp: 'Bonoua', pedagogicalSector: ' ', schoolName: 'EPP 3', schoolYear: '2026-2027' },
  teacher: { name: 'KOFFI Ama', civility: 'Mme' },
  director: { name: '', civility: 'M.' },
  songs: ['Frère & Jacques', '', '', '', '', ''],
  poems: ['', '', '', '', '', ''],
  signatories: [
    { role: 'maitre', title: 'La maîtresse', name: 'other' },
    { role: 'directeur', title: 'Le directeur', name: 'other' },
  ],
};

test('who signs, and where the class is', () => {
  const inspector = { role: 'inspecteur', title: "L'inspecteur", name: 'YAO' } as const;
  const boxes = (signatories: RecapDocumentInput['signatories']) =>
    signatureBoxes({ ...input, signatories }).map(({ label, name, height }) => [label, name, height.toFixed(2)]);
  // The maître and directeur boxes take their names from the input, and an empty one stays empty.
  // The inspector, who has no such field, keeps the signatory's own name.
  expect(boxes(input.signatories)).toEqual([
    ['LA MAÎTRESSE CHARGÉE DU COURS', 'KOFFI Ama', '25.00'],
    ["LE DIRECTEUR DE L'ÉCOLE", '', '46.64'],
  ]);
  expect(boxes([inspector, ...input.signatories])).toContainEqual(["L'INSPECTEUR", 'YAO', '21.88']);
  expect(boxes([])).toEqual([]);
  // A missing drena leaves dots to write on, while the blank sector yields no entry.
  const entries = recapHeaderEntries(input, 'CM1').map(({ label, value }) => label + value);
  expect(entries).toEqual(['DRENAET : ………………………', 'Bonoua', 'EPP 3', 'CLASSE : CM1', 'ANNÉE SCOLAIRE : 2026-2027']);
});

// A sheet takes two pages: 45 and 45 fit on one sheet, 60 boys need a second.
test.each([
  [45, 45, 2],
  [60, 50, 4],
])('%i boys and %i girls all have their lines, on %i pages', async (boys, girls, count) => {
  const pupils = Array.from({ length: boys + girls }, (_, index) => ({
    nom: `NOM${String(index).padStart(3, '0')}`,
    prenoms: 'Aya',
    sexe: index < boys ? 'M' : 'F',
  }));
  const data = { recap: recapFor(pupils), input };
  const { pages } = await readPdf(await documents.build('classRecapPdf', data));
  expect(pages).toHaveLength(count);
  const word = readOfficeFile(await documents.build('classRecapDocx', data)).get('word/document.xml')!;
  // Splitting at a name that occurs twice gives three pieces.
  for (const text of [pages.map((page) => page.text).join(' '), word.documentElement.textContent])
    // once among those of the same sex, once in the alphabetical list
    expect(pupils.filter(({ nom }) => text.split(`${nom} Aya`).length !== 3)).toEqual([]);
});

test('a pupil whose sex nobody noted stands in neither list, and beside the total', async () => {
  const data = { recap: recapFor([{ nom: 'A', sexe: 'F' }, { nom: 'B' }]), input };
  const { pages } = await readPdf(await documents.build('classRecapPdf', data));
  const word = readOfficeFile(await documents.build('classRecapDocx', data)).get('word/document.xml')!;
  // The total stands on the second page. The 1 is the pupil without a sex, the 2 the whole class;
  // Word's text has no space between cells, hence the optional one.
  for (const text of [pages[1]!.text, word.documentElement.textContent])
    expect(text).toMatch(/TOTAL GÉNÉRAL · Genre non précisé :\s1 ?2/);
});

test('two pages count the pupils, and lose nothing of a row in Word', async () => {
  const pupils = Array.from({ length: 72 }, (_, index) => ({
    nom: `NOM${String(index).padStart(2, '0')}`,
    prenoms: index === 1 ? 'A'.repeat(33) : 'Aya',
    sexe: index < 36 ? 'M' : 'F',
    scolarite_totale: 5,
  }));
  const data = { recap: recapFor(pupils), input };
  const { pages } = await readPdf(await documents.build('classRecapPdf', data));
  expect(pages).toHaveLength(2);
  expect(pages[0]!.text).toContain('NOM35 Aya');
  expect(pages[1]!.text).toContain('EFFECTIF TOTAL MASCULIN 36 36 36 36');
  // The numbered lines run on to 77, past the 72 pupils, and the total follows directly.
  expect(pages[1]!.text).toContain('77 EFFECTIF TOTAL 72');

  const word = readOfficeFile(await documents.build('classRecapDocx', data)).get('word/document.xml')!;
  // Filtered by tag name, because the colon of a prefixed name would have to be escaped in a
  // selector.
  const rows = [...word.querySelectorAll('*')].filter(({ tagName }) => tagName === 'w:trHeight');
  expect(rows.every((row) => row.getAttribute('w:hRule') === 'exact')).toBe(true);
  expect(word.documentElement.textContent).toContain('-  Frère & Jacques');
  expect(word.documentElement.textContent).toContain('EFFECTIF TOTAL72');
  const spacings = [...word.querySelectorAll('*')].filter(({ tagName }) => tagName === 'w:spacing');
  // Only the three pieces of the title carry letter spacing. The long name of the second pupil
  // adds no value, so narrower letters were enough for it.
  expect(spacings.map((one) => one.getAttribute('w:val')).filter(Boolean)).toEqual(['346', '1383', '346']);
});

test('songs and poems are always six; what cannot be read is set aside', async () => {
  const { preferences } = simulatedPhone(() => Promise.reject(new Error('offline')));
  const key = recapEntriesKey('CLS-1');
  const load = () => loadRecapEntries(preferences, 'CLS-1');
  const none = ['', '', '', '', '', ''];
  expect(load()).toEqual({ songs: none, poems: none });
  // Stored under French keys. Texts are trimmed, a number becomes text, the seventh song is
  // dropped, and poems that are not a list count as none.
  await preferences.setText(key, JSON.stringify({ chants: [' a ', 12, '  ', 'd', 'e', 'f', 'g'], poesies: 'une' }));
  expect(load()).toEqual({ songs: ['a', '12', '', 'd', 'e', 'f'], poems: none });
  await preferences.setText(key, '{"chants": [');
  expect(load().songs).toEqual(none);
  await saveRecapEntries(preferences, 'CLS-1', { songs: ['b', ...none.slice(1)], poems: none });
  expect(load().songs[0]).toBe('b');
  // The broken text is still found under its own key after the save, so it was not simply
  // overwritten.
  expect(preferences.getText(`${key}_illisible`)).toBe('{"chants": [');
});
