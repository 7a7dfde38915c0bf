/*
 * Checks the rules for names, school years, the choice of the active school and the listing of
 * classes. They are plain functions called with literal values, so no app or backend is started,
 * and days are passed in as text instead of being read from a clock. Most rules are tables in
 * which a row gives the input and the expected result.
 */
import { expect, test } from 'vitest';
import type { SchoolTree } from '../../data/records';
import { activeClassOf, classChoices, findClassEntryById, listClassEntries } from './classEntries';
import { checkSchoolYear, offeredYears, problemOfChange, yearOfNewClass } from './entered';
import { reconcileSchool, type Situation } from './reconcileSchool';
import { plainWords } from '../../core/labels';

// Accents are dropped, and each run of blanks or punctuation becomes one blank. The letter œ has
// no decomposition into plain letters, so it counts as a separator and "Cœur" becomes "c ur".
test.each([
  ['  École Primaire-Publique  1 ', 'ecole primaire publique 1'],
  ['ÎLOT ÇÀ & LÀ', 'ilot ca la'],
  ['Cœur', 'c ur'],
])('%j is compared as %j', (name, compared) => expect(plainWords(name)).toBe(compared));

// A lone 2026 passes here because it equals the stored year once both are trimmed. 2026-2028 is
// refused since its years do not follow each other.
test.each([
  [' 2026 / 2027 ', '', '2026-2027'],
  ['2026', ' 2026 ', '2026'],
  ['2026-2028', '2025-2026', "Cette année scolaire n'existe pas : écrivez deux années qui se suivent (2026-2027)."],
  ['  ', '', "L'année scolaire est obligatoire"],
])('the year %j, where %j is stored, gives %j', (typed, stored, result) => {
  // Turns a refusal into its message, so that one table can hold accepted years and refused ones
  // alike.
  const check = () => {
    try {
      return checkSchoolYear(typed, stored);
    } catch (refusal) {
      return (refusal as Error).message;
    }
  };
  expect(check()).toBe(result);
});

test.each([
  ['CM1 B', '2026-2027', undefined],
  ['cm1  a', '2026/2027', 'Ce nom est déjà pris en 2026-2027.'],
  ['CM1 A', '', 'Ce nom est déjà pris en 2026-2027.'],
  ['CM1 A', '2027-2028', undefined],
  ['CM1 A', '2026', "Cette année scolaire n'existe pas : écrivez deux années qui se suivent (2026-2027)."],
  ['', '2026-2027', 'Indiquez le nom.'],
])('a class called %j in %j: %j', (nom, annee_scolaire, problem) => {
  // The one name already taken. Case and double blanks do not make a name different, and an empty
  // year counts as the stored one, which is why "CM1 A" without a year collides too.
  const others = [{ nom: 'CM1 A', annee_scolaire: '2026-2027' }];
  expect(problemOfChange({ nom, annee_scolaire }, { stored: '2026-2027', others })).toBe(problem);
});

test('a class is offered the years around today and its school’s own', () => {
  // The school year turns on 1 August. On 31 July 2026 it is still 2025-2026, offered with its two
  // neighbours, and the school's older 2023-2024 is put in front.
  expect(offeredYears('2026-07-31', '2023-2024')).toEqual(['2023-2024', '2024-2025', '2025-2026', '2026-2027']);
  // One day later the middle year is 2026-2027; the school's own year is already among the three
  // and is not repeated.
  expect(offeredYears('2026-08-01', '2026-2027')).toEqual(['2025-2026', '2026-2027', '2027-2028']);
});

// The school keeps the year in which it was entered.
test.each([
  ['2026-07-01', '2026-2027', '2026-2027'],
  ['2027-07-31', '2026-2027', '2026-2027'],
  ['2027-09-13', '2026-2027', '2027-2028'],
  ['2026-10-05', '', '2026-2027'],
])('a class made on %s in a school of « %s » is of %s', (today, ofSchool, year) => {
  // Each row gives the later of the school's year and the one that today falls in: on 13 September
  // 2027 a school of 2026-2027 gets a class of 2027-2028. A school without a year leaves it to
  // today.
  expect(yearOfNewClass(today, ofSchool)).toBe(year);
});

const plateau = { school_id: 'S1', nom: 'EPP Plateau', annee_scolaire: '2026-2027' };
const cocody = { school_id: 'S2', nom: 'EPP Cocody', annee_scolaire: '2026-2027' };
/**
 * Never put into a list of schools below, so as the current school it plays one that was deleted.
 */
const gone = { school_id: 'S9', nom: 'Fermée', annee_scolaire: '2025-2026' };
/**
 * The starting point that each row below overrides in part: two schools listed, none active and no
 * name in the profile.
 */
const situation = { schools: [plateau, cocody], current: undefined, chosenThere: undefined, profileSchool: '' };

// The order of the rules shows in the rows: a listed backend choice, then the listed current
// school, then a single match by name. "Fermée" matches none of the two schools, so the class last
// worked with decides, and without one the first school, S1.
test.each<[string, Partial<Situation>, object]>([
  ['the choice of the backend comes first', { current: plateau, chosenThere: 'S2' }, { keep: cocody }],
  ['a choice that is not listed changes nothing', { current: plateau, chosenThere: 'S9' }, { keep: plateau }],
  ['a renamed school is followed', { current: { ...plateau, nom: 'Ancien nom' } }, { keep: plateau }],
  ['a deleted school gives way', { current: gone, profileSchool: 'epp  cocody' }, { activate: 'S2' }],
  [
    'a deleted one gives way to that of the class',
    { current: gone, profileSchool: gone.nom, ofClass: 'S2' },
    { activate: 'S2' },
  ],
  ['or to the first', { current: gone, profileSchool: gone.nom }, { activate: 'S1' }],
  ['no list, no change', { schools: [], current: gone, profileSchool: 'EPP Plateau' }, { keep: gone }],
  ['the first school is the one of the profile', { schools: [], profileSchool: ' EPP 1 ' }, { create: 'EPP 1' }],
  ['an only school needs no choice', { schools: [cocody] }, { activate: 'S2' }],
  ['two of the same name do', { schools: [plateau, plateau], profileSchool: 'EPP Plateau' }, { keep: undefined }],
  ['a name of no school does too', { schools: [cocody], profileSchool: 'EPP 1' }, { keep: undefined }],
])('%s', (_, given, settled) => expect(reconcileSchool({ ...situation, ...given })).toEqual(settled));

test('classes are listed school by school, each with a year and a name to show', () => {
  // C1 has no year of its own and takes that of its school; C2 has one but no name, and its school
  // has neither name nor year, so the missing texts come out empty.
  const schools: SchoolTree[] = [
    { ...cocody, classes: [{ classroom_id: 'C1', nom: 'CM1 A', eleves: [] }] },
    { school_id: 'S3', classes: [{ classroom_id: 'C2', niveau: 'CE2', annee_scolaire: '2025-2026', eleves: [] }] },
  ];
  const entries = listClassEntries(schools);
  expect(entries.map(activeClassOf)).toEqual([
    { schoolId: 'S2', classId: 'C1', name: 'CM1 A', level: 'CM1', schoolName: 'EPP Cocody', schoolYear: '2026-2027' },
    { schoolId: 'S3', classId: 'C2', name: '', level: 'CE2', schoolName: '', schoolYear: '2025-2026' },
  ]);
  // The id wins over the year: C2 is found although 2026-2027 is asked for and the class is of
  // 2025-2026.
  expect(findClassEntryById(entries, 'C2', '2026-2027')).toBe(entries[1]);
  expect(findClassEntryById(entries, 'deleted', '2025-2026')).toBe(entries[1]);
  expect(findClassEntryById(entries, 'deleted', '2027-2028')).toBe(entries[0]);
  // With neither id nor year found, the class of 2026-2027 is taken in both orders, so the
  // fallback does not depend on the position in the list.
  expect(findClassEntryById(entries.toReversed(), 'deleted', '2027-2028')).toBe(entries[0]);
  expect(findClassEntryById([], 'C2', '2026-2027')).toBeUndefined();
});

test('last year’s class is told from this year’s of the same name', () => {
  const entries = [
    ['CM2 A', '2026-2027'],
    ['CM2 A', '2027-2028'],
    ['CE1', '2027-2028'],
  ].map(([nom, schoolYear]) => ({
    schoolId: 'S1',
    schoolName: 'EPP',
    schoolYear: schoolYear!,
    record: { classroom_id: `${nom} ${schoolYear}`, nom: nom!, eleves: [] },
  }));
  // The year is added only to the name that occurs twice; CE1 stands alone and stays short.
  expect(classChoices(entries, false).map(({ label }) => label)).toEqual([
    'CM2 A · 2026-2027',
    'CM2 A · 2027-2028',
    'CE1',
  ]);
});
