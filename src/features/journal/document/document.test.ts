/*
 * Builds class journals as PDF and as Word files, then reads them back to check page count,
 * titles, the place of the visa, row heights, grid and text. `weekWith` supplies small weeks that
 * each test stretches or empties. The expected numbers follow from the measures of the page, so
 * changing one of those changes what is expected here.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import type { JournalWeekDocument } from '../journalWeek';
import { fitJournalFontSize } from './page';

/**
 * The first column never gets a cell, so every week also tries the blank case; with one column no
 * day has any. The second line has no label and holds characters that XML must escape.
 */
function weekWith(columns: number, text = 'Le marché', given: Partial<JournalWeekDocument> = {}): JournalWeekDocument {
  const keys = Array.from({ length: columns }, (_, index) => `c${index}`);
  return {
    ...{ level: 'CE1', week: 7, revision: false, monday: '2026-10-05' },
    columns: keys.map((key) => ({ key, label: `Matière ${key}` })),
    days: ['Lundi', 'Mardi', 'Jeudi', 'Vendredi'].map((name) => ({
      name,
      cells: Object.fromEntries(keys.slice(1).map((key) => [key, [{ label: 'Lecture', text }, { label: '', text: 'A & <b>' }]])), // prettier-ignore
    })),
    ...given,
  };
}
const tooLong = weekWith(6, 'Une leçon bien trop longue pour sa case. '.repeat(12));

test('letters shrink until the fullest cell fits', () => {
  const widths = { regular: 0.6, bold: 0.65 };
  const sizes = [weekWith(5), weekWith(6, 'Une leçon assez longue pour sa case. '.repeat(7)), tooLong];
  // A cell has 112.4 pt of room: at 8 pt that is 11 lines of 9.36 pt and one gap, at 7.75 pt it is
  // 12. 5.5 is the floor, returned without asking whether the lines fit.
  expect(sizes.map((week) => fitJournalFontSize(week, widths))).toEqual([8.5, 7.75, 5.5]);
});

test.each([
  ['usual', weekWith(5), 'DU LUNDI 05 / 10 / 26 AU VENDREDI 09 / 10 / 26'],
  ['undated', weekWith(6, '', { monday: undefined }), 'DU LUNDI …… / …… / …… AU VENDREDI …… / …… / ……'],
  ['of revision', weekWith(6, '', { revision: true }), 'COURS : CE1  –  SEMAINE DE RÉVISION'],
])('a week %s is one page of PDF', async (_, week, title) => {
  const { pages, info } = await readPdf(await documents.build('journalPdf', { week, visa: 'Visé par KOUASSI Aya' }));
  expect(pages).toHaveLength(1);
  expect(info).toMatchObject({ Title: 'Journal de classe CE1 – semaine 7' });
  const [page] = pages;
  expect(page!.text.replace(/\s+/g, ' ')).toContain(title.replace(/\s+/g, ' '));
  const visa = page!.texts.find(({ text }) => text.startsWith('Visé'))!;
  // 19.84 pt is the 7 mm margin: the visa must end where the table does.
  expect(page!.width - visa.x - visa.width).toBeCloseTo(19.84, 0);
});

test('a long day takes room from the others, and a week that is too long another page: nothing is cut', async () => {
  const lesson = [{ label: 'Lecture', text: 'Une leçon bien trop longue pour sa case. '.repeat(20) + 'FIN' }];
  const usual = weekWith(7);
  const oneLong = {
    ...usual,
    days: usual.days.map((day, index) => (index === 1 ? { ...day, cells: { c1: lesson } } : day)),
  };
  const allLong = { ...usual, days: usual.days.map((day) => ({ ...day, cells: { c1: lesson } })) };
  // Each entry gives the week, its pages in the PDF and how many lessons must show their last
  // word.
  for (const [week, count, ends] of [
    [oneLong, 1, 1],
    [allLong, 2, 4],
  ] as const) {
    const { pages } = await readPdf(await documents.build('journalPdf', { week }));
    expect(pages).toHaveLength(count);
    const written = pages.flatMap(({ texts, height }) => texts.filter(({ y }) => y < height - 20));
    expect(written.filter(({ text }) => text.endsWith('FIN'))).toHaveLength(ends);
    const word = readOfficeFile(await documents.build('journalDocx', week)).get('word/document.xml')!;
    const rules = [...word.getElementsByTagName('w:trHeight')].map((row) => row.getAttribute('w:hRule'));
    // The title and label rows come first. One long day is enough for all four day rows to be
    // allowed to grow.
    expect(rules.slice(2)).toEqual(Array(4).fill('atLeast'));
  }
});

const attributes = (found: Iterable<Element>, name: string) => [...found].map((one) => Number(one.getAttribute(name)));

// 283 mm are 16044 twips; less 1191 for the day, 14853 remain, and five subjects get 2970 each,
// rounded down.
test.each([
  [5, [1191, 2970, 2970, 2970, 2970, 2970], [2, 2, 2]],
  [7, [1191, 2121, 2121, 2121, 2121, 2121, 2121, 2121], [2, 2, 4]],
  [1, [1191, 14853], [2]],
])('the Word file of %s subjects keeps to its grid', async (count, grid, spans) => {
  const file = readOfficeFile(await documents.build('journalDocx', weekWith(count)));
  const document = file.get('word/document.xml')!;
  expect(attributes(document.getElementsByTagName('w:gridCol'), 'w:w')).toEqual(grid);
  expect(attributes(document.getElementsByTagName('w:gridSpan'), 'w:val')).toEqual(spans);
});

test('a lesson in Word reads as it was typed', async () => {
  const file = readOfficeFile(await documents.build('journalDocx', weekWith(2)));
  // An empty label leaves two spaces after the bullet: its own and the one before the text.
  expect(file.get('word/document.xml')!.documentElement.textContent).toContain('• Lecture Le marché•  A & <b>');
});
