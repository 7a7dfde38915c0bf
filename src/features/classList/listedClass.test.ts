/*
 * Checks how the head, the signature lines, the file name and the groups of a printed list are
 * made from a class and a teacher's profile. One profile serves the tests, and they vary it by
 * spreading it into a new object.
 */
import { expect, test } from 'vitest';
import { chosenSignatories, type SignatoryRole } from '../../documents/signatories';
import { listFileName, listHeader, signatoryLines, withGroups, type ListingTeacher } from './listedClass';

/**
 * The adviser has no name and the director no civility, so the tests also meet gaps in a profile.
 */
const teacher: ListingTeacher = {
  ...{ fullName: 'KOFFI Ama', civility: 'Mme', directorName: 'YAO Paul', directorCivility: '' },
  ...{ adviserName: '', adviserCivility: 'Mme', inspectorName: 'KONÉ Issa', inspectorCivility: 'M.' },
  ...{ drena: 'Bassam', iepp: 'Bonoua', school: 'EPP 3', schoolYear: '2026-2027' },
};
const linesFor = (...roles: SignatoryRole[]) =>
  signatoryLines(teacher, chosenSignatories(new Set(roles), teacher)).map(({ title, name }) => `${title}: ${name}`);

// The roles are given in reverse and still come out with the teacher first. The adviser without a
// name keeps her line.
test('those who sign are titled as on the official list', () => {
  expect(linesFor('inspecteur', 'conseiller', 'maitre')).toEqual([
    'La tenante du cours: KOFFI Ama',
    'La Conseillère pédagogique: ',
    "L'Inspecteur: KONÉ Issa",
  ]);
  // An empty choice gives no line at all, while no choice gives the teacher and the director.
  expect(linesFor()).toEqual([]);
  expect(signatoryLines({ ...teacher, civility: 'M.' }).map(({ title }) => title)).toEqual([
    'Le tenant du cours',
    'Le Directeur',
  ]);
});

// A school name of one space counts as blank, so the profile's is taken.
test('the class names its school and year, and the profile where it does not', () => {
  const listed = { classId: '1', className: ' CM1/B  bis', schoolYear: '', schoolName: ' ', pupils: [] };
  const header = listHeader(listed, teacher);
  expect(header).toMatchObject({ school: 'EPP 3', schoolYear: '2026-2027' });
  expect(listFileName(header, 'pdf')).toBe('Liste_eleves_CM1_B_bis_2026-2027.pdf');
  expect(listFileName({ ...header, schoolYear: '' }, 'docx')).toBe('Liste_eleves_CM1_B_bis.docx');
});

// Pupil b is in no group of the map and keeps the group of the record; c has none there and takes
// the map's.
test('a pupil has the group that the paper of the groups prints', () => {
  const pupils = ['a', 'b', 'c'].map((student_id) => ({ student_id, groupe_eps: student_id === 'c' ? null : 'Vert' }));
  const groups = new Map([
    ['a', 'Groupe 1'],
    ['c', 'Groupe 2'],
  ]);
  expect(withGroups(pupils, groups).map(({ groupe_eps }) => groupe_eps)).toEqual(['Groupe 1', 'Vert', 'Groupe 2']);
});
