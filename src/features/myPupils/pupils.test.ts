/*
 * Checks the plain functions behind pupils without opening a screen: age, names, order, search,
 * the tools of a class and the entry form. One fixed day and one small class are shared by many of
 * the tests. The form tests follow a record on its way through the form: entryOf turns it into
 * text, the rules judge that text, and enteredFields or changedFields turn it back into what is
 * saved. A recurring rule is that stored data which nobody touched is neither refused nor sent
 * again.
 */
import { expect, test } from 'vitest';
import {
  birthDateWarning,
  changedFields,
  enteredFields,
  entryErrors,
  entryOf,
  isRepeating,
  schoolingWarning,
} from '../pupils/form/pupilEntry';
import { classTools } from './classDetail/classTools';
import { findPupils, initialsOf, listedLine, listedName, rankedPupils } from './classDetail/pupilList';
import { choosePupils } from './list/myPupils';
import { comparePupilsByName, sortPupilsByName } from '../../data/pupilOrder';
import { ageLabel, pupilDisplayName, pupilInitials } from '../pupils';

/**
 * Fixed, so that ages and the warnings about birth years do not depend on the day the tests run.
 */
const today = '2026-10-05';

// The ages agree with 2026 less the year of birth: 2019 gives 7, and 2025 gives 1, in the
// singular. There is no label for someone born in 1990 or in the future, for a date that cannot be
// read, or without a school year.
test.each([
  ['2019-03-07', '2025-2026', '7 ans'],
  ['7/3/25', '2025-2026', '1 an'],
  ['2026-01-01', '2025 - 2026', '0 an'],
  ['1990-01-01', '2025-2026', undefined],
  ['2027-01-01', '2025-2026', undefined],
  ['vers 2015', '2025-2026', undefined],
  ['2019-03-07', '', undefined],
  [undefined, '2025-2026', undefined],
])('born on %s, in %s: %s', (born, schoolYear, label) => expect(ageLabel(born, schoolYear, today)).toBe(label));

test('a pupil is named by what the record holds', () => {
  expect([{ nom: ' koffi' }, { nom: 'Koffi', prenoms: 'Éloïse' }, {}].map(pupilDisplayName)).toEqual([
    'KOFFI',
    'KOFFI ÉLOÏSE',
    '',
  ]);
});

test('the official order heeds neither accents nor the kind of apostrophe', () => {
  const pupils = [
    { nom: 'Fofana' },
    { nom: 'N’GUESSAN', prenoms: 'Yao' },
    { nom: "n'guessan", prenoms: 'Awa' },
    { nom: 'Ébrié' },
    { nom: 'DAGO', prenoms: null },
  ];
  // The two spellings of N'GUESSAN count as the same name, so the first names decide and Awa comes
  // before Yao.
  expect(sortPupilsByName(pupils).map(({ nom }) => nom)).toEqual(['DAGO', 'Ébrié', 'Fofana', "n'guessan", 'N’GUESSAN']);
  // Capitals and accents make no difference to the order, but a hyphen and a space do.
  expect(comparePupilsByName({ nom: 'ÉLOI' }, { nom: 'eloi' })).toBe(0);
  expect(comparePupilsByName({ nom: 'Yao-Bi' }, { nom: 'Yao Bi' })).not.toBe(0);
});

/**
 * Deliberately not in alphabetical order, and with gaps: the third has neither first name, sex nor
 * contact.
 */
const pupils = [
  { student_id: '1', nom: 'Yao', prenoms: 'JEAN-MARC', sexe: 'M', matricule: '12345', contacts: ' 0701020304 ' },
  { student_id: '2', nom: 'Ébrié', prenoms: 'Éloïse Aya', sexe: 'F', conduite: 'Bonne' },
  { student_id: '3', nom: 'goore bi' },
];
/**
 * Makes a result readable as one string: '231' means Ébrié, then Goore Bi, then Yao, which is the
 * alphabetical order of this class.
 */
const ids = (found: readonly { student_id: string }[]) => found.map((pupil) => pupil.student_id).join('');

// A blank search finds everyone. Otherwise accents, capitals and hyphens are ignored, and a
// matricule finds its pupil just as a name does.
test.each([
  ['ELOISE', '2'],
  ['goore-bi', '3'],
  ['jean marc', '1'],
  ['12345', '1'],
  ['yao jean', '1'],
  ['  ', '231'],
  ['zz', ''],
])('the search "%s" in a class', (search, found) =>
  expect(ids(findPupils(rankedPupils(pupils), search).map(({ pupil }) => pupil))).toBe(found),
);

// The apostrophe may be left out, typed in its straight form or replaced by a space.
test.each(['nguessan aya', "N'Guessan", 'n guessan'])('N’GUESSAN is found as %s', (search) =>
  expect(findPupils(rankedPupils([{ student_id: '1', nom: 'N’GUESSAN', prenoms: 'Aya' }]), search)).toHaveLength(1),
);

// Each row changes only what it names, on top of no search, everyone and alphabetical order.
// 'eloise ebrie' shows that the words may come in another order than in the record.
test.each([
  [{}, '231'],
  [{ alphabetical: false }, '123'],
  [{ sex: 'M' as const }, '1'],
  [{ search: ' ÉLO' }, '2'],
  [{ search: 'eloise ebrie' }, '2'],
  [{ search: 'kone' }, ''],
])('the choice %o among the pupils', (choice, found) =>
  expect(ids(choosePupils(pupils, { search: '', sex: 'Tous', alphabetical: true, ...choice }))).toBe(found),
);

// The two kinds of initials differ where there is no first name: for 'goore bi', initialsOf gives
// G, while pupilInitials takes both words of the name and gives GB. With no name at all a question
// mark stands in.
test('a pupil in a list', () => {
  expect(
    pupils.map((pupil) => [listedName(pupil), listedLine(pupil, true), initialsOf(pupil), pupilInitials(pupil)]),
  ).toEqual([
    ['YAO Jean-Marc', 'Masculin · 0701020304', 'YJ', 'YJ'],
    ['ÉBRIÉ Éloïse Aya', 'Féminin · sans numéro valide · Conduite : Bonne', 'ÉÉ', 'ÉÉ'],
    ['GOORE BI', 'sans numéro valide', 'G', 'GB'],
  ]);
  expect(pupilInitials({ student_id: '4' })).toBe('?');
});

test.each([
  ['CM1', 'Remédiation PNAPAS', true, 'Fiches du niveau CM1'],
  ['CP2', 'Soutien PNAPAS', true, 'Fiches du niveau CP2'],
  ['GS', 'Maternelle : activités et suivi', false, 'Fiches du niveau GS'],
  [null, "Registre d'appel", false, 'Toutes vos fiches'],
])('the tools of a class of %s', (niveau, first, hasMarks, sheets) => {
  const record = { classroom_id: 'CLS-1', nom: 'Les grands', niveau, eleves: [] };
  // Tools that do not apply to a class come as false in the list and are dropped before looking at
  // the first and last rows.
  const rows = classTools({ schoolId: 'SCH-1', schoolName: '', schoolYear: '', record }).filter((row) => row !== false);
  expect(rows[0]!.title).toBe(first);
  expect(rows.some(({ title }) => title === 'Saisie des notes')).toBe(hasMarks);
  expect(rows.at(-1)!.line).toBe(sheets);
});

/**
 * The form as it opens for a new pupil, also used below as the state to compare with.
 */
const empty = entryOf({}, today);
const complete = { ...empty, nom: ' Koné ', prenoms: 'Awa' };

test('a form with both names is saved, and says nothing else', () => {
  expect(entryErrors(complete, empty, today)).toEqual({});
  // The Set shrinks the remaining values to the single null expected here, so a field left empty
  // that gave anything else would show up.
  const { nom, prenoms, ...others } = enteredFields(complete, today);
  expect([nom, prenoms, ...new Set(Object.values(others))]).toEqual(['KONÉ', 'Awa', null]);
});

test.each([
  ['émilie marie-josée', 'Émilie Marie-Josée'],
  ['Marie de Lourdes', 'Marie de Lourdes'],
])('the first names %s are kept as %s', (prenoms, kept) =>
  expect(enteredFields({ ...complete, prenoms }, today).prenoms).toBe(kept),
);

// Each row gives what is typed, the errors, whether the pupil repeats the class, and the warning.
// A second year in the class means repeating. Three years in the class against two in all only
// warns, whereas 0 or a word instead of a number is an error.
test.each([
  [{ nom: ' ', prenoms: '' }, { nom: 'Nom obligatoire.', prenoms: 'Prénoms obligatoires.' }, false, undefined],
  [{ scolarite_classe: '0' }, { scolarite_classe: 'Commence à 1, année en cours comprise.' }, false, undefined],
  [
    { scolarite_classe: '3', scolarite_totale: '2' },
    {},
    true,
    'La scolarité en classe dépasse la scolarité totale : à vérifier.',
  ],
  [{ scolarite_classe: '2' }, {}, true, undefined],
  [
    { scolarite_classe: '1', scolarite_totale: 'deux' },
    { scolarite_totale: "« deux » n'est pas un nombre." },
    false,
    undefined,
  ],
])('the rules for %o', (typed, errors, repeating, warning) => {
  const entry = { ...complete, ...typed };
  expect([entryErrors(entry, empty, today), isRepeating(entry), schoolingWarning(entry)]).toEqual([
    errors,
    repeating,
    warning,
  ]);
  // Here the entry is also what the form opened with, so values that were refused above pass. The
  // two names are left out of this check.
  const { nom: _name, prenoms: _first, ...ofYears } = entryErrors(entry, entry, today);
  expect(ofYears, 'what is stored holds nothing back').toEqual({});
});

test('half a number or date in the place of a whole one holds the form back: the old one would stay without a word', () => {
  const whole = { ...complete, contacts: '07 01 02 03 04', date_naissance: '07/03/15' };
  // The number has nine digits instead of ten, and the year three instead of two or four.
  const half = { ...whole, contacts: '05 44 33 22 1', date_naissance: '07/03/201' };
  expect(Object.keys(entryErrors(half, whole, today))).toEqual(['date_naissance', 'contacts']);
  const others = { ...whole, contacts: '', date_naissance: 'vers 2015' };
  // The same halves pass when there was no whole value to lose, or when they were stored that way.
  // A whole value may also be emptied or replaced by words.
  for (const [entry, opened] of [
    [half, empty],
    [half, half],
    [others, whole],
  ] as const)
    expect(entryErrors(entry, opened, today)).toEqual({});
});

test('only what changed is sent, and a field can be emptied', () => {
  const stored = {
    nom: 'Koné',
    prenoms: 'Awa',
    sexe: 'f',
    date_naissance: '2015-3-7',
    scolarite_classe: '2',
    scolarite_totale: 4,
    matricule: '0012345A',
    nationalite: 'IVOIRIENNE',
  };
  // The form shows the record in its own way: a capital for the sex, a short date, and an empty
  // nationality for IVOIRIENNE. None of this may count as a change, as the next check but one
  // shows.
  const entry = entryOf(stored, today);
  expect([entry.sexe, entry.date_naissance, entry.nationalite]).toEqual(['F', '07/03/15', '']);
  expect(changedFields(stored, entry, today)).toEqual({});
  const edited = { ...entry, date_naissance: '8.3.15', scolarite_totale: '', matricule: ' ', lieu_naissance: 'Daloa ' };
  // Emptied fields are sent as empty text, unlike the null that enteredFields gives for a field
  // left empty. The date typed with dots goes out as 2015-03-08, and fields nobody touched are
  // missing altogether.
  expect(changedFields(stored, edited, today)).toEqual({
    date_naissance: '2015-03-08',
    scolarite_totale: '',
    matricule: '',
    lieu_naissance: 'Daloa',
  });
  expect(enteredFields({ ...entry, date_naissance: ' vers 2015 ' }, today).date_naissance).toBe('vers 2015');
});

test('a date that no pupil was born on is to be checked, and refused nowhere', () => {
  // The first three are a pupil too old, one born this year and a date that does not exist. The
  // last three, an ordinary date, free words and an empty field, bring no warning, which the
  // spread Array(3) expresses as three times undefined.
  const warned = ['07/03/51', '07/03/26', '0703215', '07/03/15', 'vers 2015', ''].map((date_naissance) =>
    birthDateWarning({ ...entryOf({}, today), date_naissance }, today),
  );
  const slip = "Cette date n'existe pas : à vérifier.";
  expect(warned).toEqual(['Né(e) en 1951 : à vérifier.', 'Né(e) en 2026 : à vérifier.', slip, ...Array(3)]);
});

test('a birth date is compared as a date: the short one may stand for another century', () => {
  // Left alone, the odd year is not sent; typed as 07/03/15, it becomes 2015. Both can hold only
  // if entryOf shows these years otherwise than in that short form.
  for (const stored of ['0215-03-07', '1915-03-07'].map((date_naissance) => ({ date_naissance }))) {
    const entry = entryOf(stored, today);
    expect(changedFields(stored, entry, today)).toEqual({});
    expect(changedFields(stored, { ...entry, date_naissance: '07/03/15' }, today)).toEqual({
      date_naissance: '2015-03-07',
    });
  }
});

test('a name that is stored in small letters can be corrected', () => {
  const stored = { nom: 'zadi', prenoms: 'awa fanta' };
  const entry = entryOf(stored, today);
  // The family name is put in capitals on saving, yet the untouched 'zadi' is not taken for a
  // change. Once it is retyped, even as 'Zadi', ZADI is sent.
  expect(changedFields(stored, entry, today)).toEqual({});
  expect(changedFields(stored, { ...entry, prenoms: 'Awa Fanta' }, today)).toEqual({ prenoms: 'Awa Fanta' });
  expect(changedFields(stored, { ...entry, nom: 'Zadi' }, today)).toEqual({ nom: 'ZADI' });
});
