/*
 * Checks the register from its figures to the printed pages. One sample October holds the awkward
 * cases together: a pupil who enters late, one already gone, an absence on a day without a call
 * and a call on a closed day. The first test reads the model, the next two build real PDFs and
 * read their text back, and the last one tries the choice of scale against a layout made of
 * arithmetic alone.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { readPdf } from '../../../../testing/readPdf';
import type { Layout } from '../../../documents/pdf';
import {
  absenceKey,
  emptyRegister,
  pupilsById,
  type AttendanceRegister,
  type RegisterAbsence,
} from '../../../data/attendanceRegister';
import { fitRegister, type Arrangement } from './fitting';
import { buildRegisterPrintModel, missingCalls } from './printModel';

/**
 * The value counts half-days: 1 is given the period `M`, 2 is the whole day and has no period.
 */
const absence = (pupilId: string, day: string, value: 1 | 2, justified = false): RegisterAbsence => ({
  pupilId,
  day,
  value,
  ...(value === 1 && { period: 'M' }),
  justified,
});
/**
 * Each entry exercises a rule: the 9th has an absence but no call, the 19th has a call, an absence
 * and a closure, E2 enters on the 15th, and E3 left in September and must not appear.
 */
const october: AttendanceRegister = {
  ...emptyRegister,
  pupils: pupilsById([
    { id: 'E1', name: 'KOFFI \t Awa', sex: 'F' },
    { id: 'E2', name: 'YAO Ali', sex: '', entry: '2026-10-15' },
    { id: 'E3', name: 'BAMBA Issa', sex: 'G', exit: '2026-09-20' },
  ]),
  absences: new Map(
    [
      absence('E1', '2026-10-06', 2, true),
      absence('E1', '2026-10-09', 1, true), // announced
      absence('E1', '2026-10-15', 1),
      absence('E1', '2026-10-19', 2),
    ].map((each) => [absenceKey(each.pupilId, each.day), each]),
  ),
  closedDays: new Map([['2026-10-19', 'ferie']]),
  calls: new Map(['2026-10-05', '2026-10-06', '2026-10-08', '2026-10-15', '2026-10-19'].map((day) => [day, 'validé'])),
};

test('only days whose call was taken are counted', () => {
  const model = buildRegisterPrintModel(october, '2026-10', '2026-10-31');
  // the first two class days of October lie before the register begins: their call is not missing
  expect(model.days.slice(0, 5).map(({ state }) => state)).toEqual([
    'horsRegistre',
    'horsRegistre',
    'renseigne',
    'renseigne',
    'renseigne',
  ]);
  // October 2026 has 18 class days here, as Wednesdays are not among them. Two lie before the
  // register, four are called and open, and one is closed, which leaves 11.
  expect(missingCalls(model)).toHaveLength(11);
  const early = buildRegisterPrintModel(october, '2026-10', '2026-10-13');
  expect(missingCalls(early)).toEqual(['2026-10-09', '2026-10-12', '2026-10-13']); // the days to come are not missing
  // E1 is due on the 5th, 6th, 8th and 15th, so 8 half-days, and misses 2 + 1 = 3. The 9th and the
  // 19th add nothing. E2 is due on the 15th alone, so 2.
  expect(model.rows.map(({ name, figures }) => [name, figures?.dues, figures?.absences])).toEqual([
    ['KOFFI \t Awa', 8, 3],
    ['YAO Ali', 2, 0],
  ]);
  // The week of 1 October is missing because both its days are `horsRegistre`. The last two weeks
  // have open days without a call, so they stay with 0.
  expect(model.weeks.map(({ lundi, jours_ouvrables }) => [lundi, jours_ouvrables])).toEqual([
    ['2026-10-05', 3],
    ['2026-10-12', 1],
    ['2026-10-19', 0],
    ['2026-10-26', 0],
  ]);
  expect(model.stats.effectif).toEqual({ total: 2, garcons: 0, filles: 1, non_precises: 1 });
  expect(() => buildRegisterPrintModel(october, '2026-09', '2026-10-31')).toThrow("le mois 2026-09 n'est pas compté");
});

/**
 * The empty sector and teacher are deliberate inputs: the first must lose its line, the second
 * must print as dots.
 */
const header = {
  iepp: 'Cocody 2',
  sector: '',
  school: 'EPP Cocody 3',
  className: 'CE1/B',
  teacher: '',
  schoolYear: '2026-2027',
  signatories: [{ title: 'Le directeur', name: 'KOUASSI Yao' }],
};
/**
 * Today is set long after the printed months, so no day is left out as still to come.
 */
const print = async (register: AttendanceRegister, month = '2026-10') =>
  readPdf(
    await documents.build('registerPdf', { model: buildRegisterPrintModel(register, month, '2027-07-31'), header }),
  );

test('the printed month of a small class stands on one page', async () => {
  const { pages, info } = await print(october);
  expect(pages).toHaveLength(1);
  expect(info).toMatchObject({
    Title: "Registre d'appel – CE1/B – octobre 2026",
    Keywords: 'presentation-validee-2026-10-22 registre-appel-mensuel',
  });
  // The expected 62,5 % is E1's 5 half-days present out of 8; the week of the 5th gives 4 out of
  // 6, so 66,7 %. The tab in the name has become a single space.
  const { text } = pages[0]!;
  for (const part of [
    "REGISTRE D'APPEL",
    'Page 1 / 1',
    'Enseignant(e) : ………',
    'KOFFI Awa',
    '62,5 %',
    'Genre non précisé : 1',
    'semaine du 05/10 : 66,7 %',
    'KOFFI Awa (62,5 %)',
    'exclus des calculs et jamais comptés comme jours sans absence : 09/10, 12/10',
    'Visa — Le directeur',
  ])
    expect(text).toContain(part);
  expect(text).not.toContain('Secteur pédagogique');
  // Signs are compared as separate texts, since a lone `F` or `/` could be found anywhere in the
  // joined page. The `−j` comes from the 9th: an absence is printed even where no call lets it
  // count.
  expect(pages[0]!.texts.map(({ text: sign }) => sign)).toEqual(
    expect.arrayContaining(['+j', '−', '−j', 'F', '/', '·']),
  );
});

test('sixty pupils keep the end of their register with the last of them; an empty class has one too', async () => {
  const pupils = Array.from({ length: 60 }, (_, index) => ({
    id: `E${index}`,
    name: `ÉLÈVE ${index}`,
    sex: 'G' as const,
  }));
  const { pages } = await print({ ...emptyRegister, pupils: pupilsById(pupils) }, '2026-11');
  expect(pages).toHaveLength(3);
  // Rows 56 to 59 are the four carried over to stand with the closing block; the pattern also
  // checks that they come before it.
  expect(pages[2]!.text).toMatch(/\(suite\).*ÉLÈVE 56.*ÉLÈVE 59.*Effectif.*Visa/);
  expect((await print(emptyRegister)).pages[0]!.text).toContain('Aucun élève dans la classe pendant ce mois.');
});

/** A register of so many rows whose pages hold `perPage` rows, or as many less as its end takes. */
const paged =
  (rows: number, perPage: number, end: number) =>
  ({ scale, compact, carried }: Arrangement): Layout => {
    // Larger rows mean fewer places: 27 at scale 1, 18 at scale 1.5.
    const room = Math.floor(perPage / scale);
    const free = rows - carried;
    // Carried rows all go to the page after the last free one. With 84 rows, 4 of them carried,
    // and 27 places, the 80 free rows fill three pages and the others stand on page 4.
    const pageOfRow = (row: number) => (row < free ? Math.floor(row / room) + 1 : Math.ceil(free / room) + 1);
    const last = rows ? pageOfRow(rows - 1) : 1;
    // A remainder of 0 means a full page, not an empty one, hence the second fallback to `room`.
    const used = carried || free % room || room;
    // The end takes a page of its own when it does not fit below the last row. For 20 rows at
    // scale 1.5, 4 carried rows and an end of 14 fill the 18 places exactly.
    const closing = used + (compact ? end - 1 : end) <= room ? last : last + 1;
    // Understands the same keys as the real layout: `closing`, and `row-12` for the row with index
    // 12.
    const pageOf = (key: string) => (key === 'closing' ? closing : pageOfRow(Number(key.slice(4))));
    return { pageOf, pages: closing, chosen: { scale, compact, carried } } as unknown as Layout;
  };
test.each([
  [0, { scale: 1, carried: 0 }],
  [3, { scale: 1.5, carried: 0 }],
  // its end would stand alone on a second page: the last rows go with it
  [20, { scale: 1.5, carried: 4 }],
  // any larger, it would need a fifth page
  [84, { scale: 1, carried: 4 }],
])('a register of %i rows', (rows, chosen) =>
  expect(fitRegister(rows, paged(rows, 27, 14))).toMatchObject({ chosen: { ...chosen, compact: false } }),
);
