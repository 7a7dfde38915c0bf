/*
 * Checks the texts that a sheet is made of. A guide cut down to a few fields stands in for the
 * real one, and its corrections run through the mending of an activity's text and then through the
 * mentions at the foot of the sheet. The other tests feed repeated, empty and malformed values to
 * the text helpers and to the reading of a teacher's own lines.
 */
import { expect, test } from 'vitest';
import { applyDocumentaryCorrections } from '../guides/activities';
import type { PnapasGuide } from '../guides/guide';
import { teacherAddedRows } from './addedRows';
import { readPlanEdits } from './planEdits';
import { documentReferencesText, joinMaterials, provenanceMentions, formatIsoDateShort } from './sheetTexts';

/**
 * `$&` means "the matched text" to `String.replace`. As a correction it has to come out as these
 * two characters, not as the `a` that it replaces.
 */
const correction = {
  id: 'C1',
  constat_id: 'K1',
  ressource_id: 'A',
  champ: 'texte',
  texte_source: 'a',
  texte_corrige: '$&',
};
/**
 * C2 looks for `absent`, which is not in `la classe`, so it must not be listed among the applied
 * corrections.
 */
const guide = {
  corrections: [correction, { ...correction, id: 'C2', texte_source: 'absent' }],
  mathematiques: {
    groupes: [
      { id: 'MAT-GT1', libelle: 'Groupe 1' },
      { id: 'MAT-GT2', libelle: 'Groupe 2' },
    ],
  },
} as unknown as PnapasGuide;

test('a correction mends the first place only, and is told', () => {
  const { text, applied } = applyDocumentaryCorrections(guide, 'A', 'texte', 'la classe');
  expect([text, applied]).toEqual(['l$& classe', [correction]]);
  expect(provenanceMentions('proposition_marelune', applied)).toEqual([
    'Provenance : Proposition du Marelune, à relire.',
    expect.stringMatching(/^Plan de session proposé par le Marelune/),
    'Correction documentaire appliquée (K1) : « a » → « $& ».',
    'Fiche modifiable : à adapter aux élèves de la classe.',
  ]);
  // With no known provenance there is no notice: the label and the closing reminder remain.
  expect(provenanceMentions(undefined)).toHaveLength(2);
});

test('documents, materials and days are written as a teacher reads them', () => {
  const references = [
    ['A', 12],
    ['B', 3],
    ['A', 4],
    ['A', 12],
  ] as const;
  expect(documentReferencesText(references.map(([document_id, page_pdf]) => ({ document_id, page_pdf })))).toBe(
    'A p. 4, 12 ; B p. 3',
  );
  expect(joinMaterials(['Ardoises', 'Aucun', '', 'Craies ; ardoises'])).toBe('Ardoises ; Craies');
  expect(['2025-11-03T08:00:00', '2025-11', undefined].map(formatIsoDateShort)).toEqual(['03/11/25', '', '']);
});

test('the teacher’s own lines name their group, and leave out what is not written or damaged', () => {
  // The duration `'10'` is text, not a number, so no minutes are shown for it. The `null` entry
  // still gives a line, read as one for both groups.
  const edits = readPlanEdits({
    lignes: 'damaged',
    ajouts: [
      { groupe_id: 'commun', duree: 10, materiel: 'Craies' },
      { groupe_id: 'MAT-GT1', duree: '10' },
      null,
      { groupe_id: 'MAT-GT2' },
    ],
  });
  // The class has a group for MAT-GT1 alone, so the name of MAT-GT2 comes from the guide.
  const groups = [{ id: 'G', nom: 'Les lions', code: 'MAT-GT1', niveaux_ids: [], adaptation: false }];
  const rows = teacherAddedRows({ guide, discipline: 'mathematiques', edits, groups });
  expect(rows.map(({ phase }) => phase.slice('II - Développement : '.length))).toEqual([
    "Les deux groupes (10 min) (ajout de l'enseignant)",
    "Les lions (ajout de l'enseignant)",
    "Les deux groupes (ajout de l'enseignant)",
    "Groupe 2 (ajout de l'enseignant)",
  ]);
  expect(rows.map(({ production }) => production)).toEqual(['Matériel : Craies', '', '', '']);
});
