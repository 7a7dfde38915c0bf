/*
 * Checks how sheets are read, which versions belong to an activity, and what is printed. One CE1
 * class and its opened module serve all the tests, so the phone is made to fail only at the end,
 * after the print that has to succeed.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { readPdf } from '../../../../testing/readPdf';
import { openClassModule } from '../module/openModule';
import { activitySheetOf, activityVersions } from './activitySheet';
import { printActivitySheet } from './printActivitySheet';

const { app, phone, place } = await phoneWithClass({ level: 'CE1' });
const context = await openClassModule(app, place.classId);
/**
 * The smallest guide that `activitySheetOf` can read: one sheet, under the id `A`, with one
 * section.
 */
const sheetWith = (section: object, given: object = {}) =>
  activitySheetOf({ printableActivities: { activites: { A: { sections: [section], ...given } } } }, 'A')!;

test('what a sheet leaves out is empty, and what it has too much of is not shown', () => {
  // Three column titles are not a pair, so the default ones are expected. Rows of one, no and
  // three cells must each come out with two.
  const { title, header, sections } = sheetWith({
    colonnes: ['a', 'b', 'c'],
    blocs: [{ etapes: ['Lire.', { texte: 'Écrire.', puces: [1] }] }],
    tableau: [['seul'], [], ['x', 'y', 'z']],
  });
  expect([title, header]).toEqual(['', []]);
  expect(sections[0]).toMatchObject({
    ...{ title: '', text: undefined, columns: ['Groupe', "Ce que l'on fait"] },
    blocks: [
      {
        steps: [
          { text: 'Lire.', bullets: [] },
          { text: 'Écrire.', bullets: ['1'] },
        ],
      },
    ],
    rows: [
      ['seul', ''],
      ['', ''],
      ['x', 'y'],
    ],
  });
  // Without `activites` there is no map to look in: the answer is undefined, not an error.
  expect(activitySheetOf({ printableActivities: {} }, 'A')).toBeUndefined();
});

test('the versions of an activity: those that it names in reading, itself in mathematics', () => {
  const { lecture, mathematiques } = context.guide;
  // `gone` matches no version and must drop out without leaving a gap.
  const activity = { ...lecture.activites[0]!, versions_ids: ['gone', 'LEC-G01-V1'] };
  expect(activityVersions(context, 'lecture', activity).map(({ id }) => id)).toEqual(['LEC-G01-V1']);
  const [own] = mathematiques.activites;
  expect(activityVersions(context, 'mathematiques', own!)).toEqual([own]);
});

test('a sheet is printed with blanks for the class, its steps numbered, and who made it at the foot', async () => {
  const sheet = activitySheetOf(context.guide, 'LEC-G01')!;
  await printActivitySheet(app, context, sheet);
  expect(phone.printed).toEqual(['Activite_Le_tableau_à_pointer']);
  // The print above is checked by its name only; the content is read from a PDF built here with a
  // known mark.
  const pdf = await documents.build('activityPdf', { sheet, mark: ['EPP Cocody', '2026-2027', 'Koffi'] });
  const { text } = (await readPdf(pdf)).pages[0]!;
  for (const part of [
    'LE TABLEAU À POINTER',
    '………',
    'DÉROULEMENT',
    '3.',
    'Au début',
    'EPP Cocody · 2026-2027',
    '1/1',
    'KOFFI',
  ])
    expect(text).toContain(part);
  phone.opens = false;
  await expect(printActivitySheet(app, context, sheet)).rejects.toThrow(/^PDF impossible\. /);
  // A mark without any text leaves out the whole footer, and the page number with it.
  const plain = await documents.build('activityPdf', { sheet: sheetWith({ titre: 'Rien' }), mark: ['', '', ''] });
  expect((await readPdf(plain)).pages[0]!.text).not.toContain('1/1');
});
