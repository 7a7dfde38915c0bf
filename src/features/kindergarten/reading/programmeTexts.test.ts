/*
 * Pins down how raw programme values become short display texts, with inputs as untidy as the
 * guides: missing cells, repeated items, numbers given as text, damaged references.
 */
import { expect, test } from 'vitest';
import {
  documentReferences,
  lessonExpectations,
  numberedHeading,
  progressionLine,
  sessionCountText,
} from './programmeTexts';

test('headings, counts and tables of the printed guide', () => {
  expect(numberedHeading('Compétence 2 : Explorer le monde', 'Comp[ée]tence')).toBe('2 – Explorer le monde');
  expect(numberedHeading('THEME : Les couleurs', 'Th[èe]me')).toBe('Les couleurs');
  // The word must open the text to be cut off; here it comes second, so the heading stays whole.
  expect(numberedHeading('Le thème', 'Th[èe]me')).toBe('Le thème');
  expect([sessionCountText(1, undefined), sessionCountText(3, '4'), sessionCountText(3, 3)]).toEqual([
    '1 séance',
    '3 séances (programme : 4)',
    '3 séances',
  ]);
  // The null and blank cells end up empty and drop out, "None" is removed by name, and the cut
  // line is joined.
  expect(progressionLine(['Semaine 1', null, 'None', ' ', 'Les\ncouleurs'])).toBe('Semaine 1 · Les couleurs');
  const expected = [{ habiletes_source: ['- Nommer\n- Trier', 'Nommer'] }, { contenus_source: ['x'] }];
  expect(
    lessonExpectations({ id: 'L', titre_source: '', attendus_colonnes_logiques: expected }, 'habiletes_source'),
  ).toEqual(['Nommer', 'Trier']);
});

test('references name each document once, with its pages in order', () => {
  const documents = [
    { id: 'D1', titre: 'Programmes éducatifs et guides d’exécution - Maternelle MS' },
    { id: 'D2', titre: 'Copie', document_canonique_id: 'D1' },
    { id: 'D3', titre: 'Chants' },
  ];
  const at = (document_id: string, page_pdf?: unknown) => ({ document_id, page_pdf });
  // D2 is a copy of D1, so its page 7 joins 5 and 12 under D1's title. The plain string is
  // skipped, and the unknown D9 shows its id.
  const references = [at('D1', 12), at('D1', '5'), at('D3'), at('D2', 7), at('D1'), 'abîmé', at('D9')];
  expect(documentReferences(documents, references)).toBe(
    'Programme éducatif et guide d’exécution, MS, p. 5, 7, 12 ; Chants ; D9',
  );
  expect(documentReferences(documents, at('D3', 2))).toBe('Chants, p. 2');
  expect(documentReferences(documents, undefined)).toBe('');
});
