/*
 * Checks the list without a screen: filtering and sorting, the texts of a card, the titles of
 * remediation sheets, and when the backend is asked. The first tests are pure and share three
 * sample sheets; the last starts real services on a test backend and moves the clock by hand.
 */
import { expect, test, vi } from 'vitest';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { listedSheet, remediationTitle, sheetCopies, sheetList } from '../../sheetCopies';
import { countLine, filterSheets, levelsOf, type SheetFilter } from './filterSheets';
import { infoLine, kindText, subtitle } from './sheetTexts';

/**
 * The neutral filter; each case below changes only what it is about.
 */
const filter: SheetFilter = { search: '', favouritesOnly: false, sortOrder: 'recentes' };
/**
 * Chosen for their differences: `a` writes its level with a space, `b` has no date and is the only
 * favourite, `c` is the newest and of another level.
 */
const sheets = [
  {
    fiche_id: 'a',
    position: 'Les fractions',
    discipline: 'Mathematiques',
    niveau: 'CE 1',
    date_generation: '2026-10-05',
  },
  { fiche_id: 'b', position: 'évaluation : La phrase', discipline: 'Francais', niveau: 'CE1', favori: true },
  {
    fiche_id: 'c',
    position: 'Le corps',
    discipline: 'Sciences_Technologie',
    niveau: 'CM1',
    date_generation: '2026-10-12',
  },
].map(listedSheet);
const found = (change: Partial<SheetFilter>) => filterSheets(sheets, { ...filter, ...change }).map(({ id }) => id);

// By title `b` comes last because its full title, which begins with « évaluation », is sorted; by
// the shown « La phrase » it would come first. The favourites case is empty because the only
// favourite is in Francais.
test.each<[string, Partial<SheetFilter>, string[]]>([
  ['the newest first, what has no date last', {}, ['c', 'a', 'b']],
  ['the oldest first, what has no date last all the same', { sortOrder: 'anciennes' }, ['a', 'c', 'b']],
  ['by title', { sortOrder: 'titre' }, ['c', 'a', 'b']],
  ['of the active class, however its level is written', { activeLevel: 'CE1' }, ['a', 'b']],
  ['by the discipline as it is shown', { search: ' sciences et ' }, ['c']],
  ['favourites of one discipline', { favouritesOnly: true, discipline: 'Mathematiques' }, []],
])('%s', (_, change, ids) => expect(found(change)).toEqual(ids));

test('what a card reads', () => {
  expect(sheets[1]).toMatchObject({ title: 'La phrase', evaluation: true });
  // With nothing after the dash there is no title to cut out, so the text stays and the sheet does
  // not count as an evaluation.
  expect(listedSheet({ position: 'Évaluation - ' })).toMatchObject({ title: 'Évaluation -', evaluation: false });
  const evaluation = { est_evaluation: true };
  // A known `type_fiche` wins over the evaluation flag, and a sheet with neither is a lesson.
  const kinds = [{}, evaluation, { ...evaluation, type_fiche: 'exercices' }].map((entry) =>
    kindText(listedSheet(entry)),
  );
  expect(kinds).toEqual(['Leçon', 'Évaluation', 'Exercices']);
  const sheet = listedSheet({
    ...{ position: 'Les fractions', discipline: 'Mathematiques', niveau: 'CM1', seance: '2 / 4', semaine: '5' },
    ...{ nb_pages: 2, date_generation: '2026-10-05T10:00:00' },
  });
  expect(infoLine(sheet, '2026-10-05')).toBe("S. 5 · 2 pages · Aujourd'hui");
  expect(infoLine(sheet, '2026-10-06')).toBe('S. 5 · 2 pages · 05/10/26');
  // This sheet has no week, page count or date: the first two drop out with their separators,
  // while the missing date is said.
  expect(infoLine(sheets[1]!, '2026-10-06')).toBe('Sans date');
  expect(subtitle(sheet)).toBe('Mathématiques · CM1 · Séance 2/4');
  const ofSection = (seance: string) => subtitle(listedSheet({ discipline: 'Francais', niveau: 'GS', seance }));
  expect(['S3 : Le toit', 'Évaluation : Dire un conte'].map(ofSection)).toEqual([
    'Français · GS · Séance 3 : Le toit',
    'Français · GS · Évaluation : Dire un conte',
  ]);
  expect(countLine(2, { ...filter, activeLevel: 'CE1' })).toBe('CE1 · 2 fiches au total');
  expect(countLine(1, { ...filter, search: 'a' })).toBe('1 fiche');
  // Here « CE 1 » is listed apart from « CE1 » and last, since levels are taken as written.
  expect(levelsOf([...sheets, listedSheet({ niveau: 'GS' }), listedSheet({ niveau: 'Autre' })])).toEqual([
    'GS',
    'CE1',
    'CM1',
    'Autre',
    'CE 1',
  ]);
});

// In the last row nothing follows the dash, so a general title stands in.
test.each([
  ['REMÉDIATION PNAPAS – NUMÉRATION CE1', 'Numération CE1'],
  ['Remediation PNAPAS - Lire des mots', 'Lire des mots'],
  ['SOUTIEN PNAPAS – LECTURE-ÉCRITURE CP1', 'Lecture-écriture CP1'],
  ['REMÉDIATION PNAPAS — ', 'Fiche PNAPAS'],
])('the title %j reads %j', (full, title) => expect(remediationTitle(full)).toBe(title));

test('who comes back to the list asks the backend again only after a change, or after minutes', async () => {
  const { app, phone } = startServices(testBackend());
  const list = app.service(sheetList);
  const get = vi.spyOn(app.api, 'get');
  // Two loads at the same time must share one request, and the refresh right after them must add
  // none.
  await Promise.all([list.load(), list.load()]);
  await list.refresh();
  expect(get).toHaveBeenCalledTimes(1);
  // An outdated sheet makes the list ask once more; the second refresh finds it fresh again, so
  // the count goes from 1 to 2.
  app.service(sheetCopies).outdate('FICHE-1');
  await list.refresh();
  await list.refresh();
  expect(get).toHaveBeenCalledTimes(2);
  // Nothing has changed this time: five minutes alone are enough for a third request.
  await phone.clock.advance(5 * 60_000);
  await list.refresh();
  expect(get).toHaveBeenCalledTimes(3);
});
