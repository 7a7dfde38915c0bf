/*
 * Checks what a lesson sheet becomes in print: first the rows that printedSheet derives, then the
 * PDF and the Word file built from the same two sheets. Both files are read back, so the
 * assertions concern the text that a reader gets.
 */
import { expect, it } from 'vitest';
import { documents } from '../../../../testing/documents';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import type { LessonSheet } from '../model/sheet';
import { printedSheet } from './printedSheet';

/**
 * The angle brackets and the ampersand mean something in XML, so they show whether texts are
 * escaped on their way into the Word file. The double space and the repeated phase are there for
 * the rows.
 */
const lesson: LessonSheet = {
  titre_affiche: 'Mathématiques CP1',
  niveau: 'CP1',
  en_tete: {
    Theme: 'Les nombres',
    Position: 'Le nombre <9>',
    Seance: '1',
    Materiels: 'craie & ardoise',
    Duree: '30 min',
  },
  habiletes_contenus: [{ habilete: 'Lire', contenu: 'le nombre 9' }],
  deroulement: [
    {
      phase: 'I. Présentation : Rappel',
      consigne: '■ ▲ ● <b>\nle  carré\n\na. Compte avec < ou >',
      modalite: 'TC',
      production: 'Comptent.',
    },
    { phase: 'I. Présentation : Rappel', consigne: '9 – 2 = ……', modalite: 'TI', production: 'Répondent.' },
    {
      phase: 'III. Évaluation : Exercice',
      consigne: 'Dicte 9.',
      modalite: 'TI',
      production: '9',
      trace_ecrite: '1. 9 < 12\n2. neuf',
    },
  ],
};
/**
 * The header comes from the first sheet through the spread, which is why both Word files are
 * expected to hold the same materials.
 */
const remediation: LessonSheet = {
  ...lesson,
  modele: 'B_PNAPAS',
  niveau: 'CE2',
  deroulement: [
    { phase: 'II. Développement : Étape 1', consigne: 'Présente le son.' },
    { phase: 'II. Développement : Étape 1 - je fais', consigne: 'Lit.', modalite: 'TC', production: 'Écoutent.' },
    { phase: 'II. Développement : Étape 1 - tu fais', consigne: '9 – 2 = ……', modalite: 'TI', production: 'Lisent.' },
  ],
  pnapas: { mentions: ['Guide de lecture, page 4'] },
};
const rowsOf = (sheet: LessonSheet) =>
  printedSheet(sheet).rows.map((row) => (row.kind === 'cells' ? row.cells.join('|') : `${row.kind}: ${row.text}`));

// A phase splits into part and step: `I. Présentation : Rappel` gives a part row and the first
// cell `Rappel`. The second entry has the same phase, so its first cell stays empty. The double
// space shrinks to one, while the empty line is kept.
it('each part and each step is named once; lines and signs are those of the screen', () => {
  expect(rowsOf(lesson)).toEqual([
    'part: I. Présentation',
    'Rappel|■ ▲ ● <b>\nle carré\n\na. Compte avec < ou >|TC|Comptent.',
    '|9 – 2 = ……|TI|Répondent.',
    'part: III. Évaluation',
    'Exercice|Dicte 9.|TI|9',
    'written: TRACE ÉCRITE :\n1. 9 < 12\n2. neuf',
  ]);
  // The entry with neither modalite nor production becomes a step line of its own; the two after
  // it share its step, so only `je fais` and `tu fais` are left for their first cells.
  expect(rowsOf(remediation)).toEqual([
    'part: II. Développement',
    'step: Étape 1 : Présente le son.',
    'je fais|Lit.|TC|Écoutent.',
    'tu fais|9 – 2 = ……|TI|Lisent.',
  ]);
});

it('a sheet as PDF names its maker and its pages, and leaves out what it does not hold', async () => {
  const { pages, info } = await readPdf(
    await documents.build('sheetPdf', { sheet: lesson, mark: ['EPP Bétéville', '', 'Aya KOUASSI'] }),
  );
  expect(info).toMatchObject({ Title: 'MATHÉMATIQUES CP1' });
  expect(pages).toHaveLength(1);
  // Nothing may be printed between the last content and this heading, as the sheet holds no
  // situation.
  expect(pages[0]!.text).toMatch(/le nombre 9 DÉROULEMENT/);
  expect(pages[0]!.text).toContain('EPP Bétéville · Aya KOUASSI');
  expect(pages[0]!.text).toContain('1/1');
  expect(pages[0]!.text).not.toContain('SITUATION');
  const unnamed = await readPdf(await documents.build('sheetPdf', { sheet: remediation, mark: ['', '', ''] }));
  expect(unnamed.pages[0]!.text).toContain('PROVENANCE ET VALIDATION');
  expect(unnamed.pages[0]!.text).toContain('Activités-apprenant.e.s');
  expect(unnamed.pages[0]!.text).not.toContain('1/1');
});

it('a sheet as Word file can be read by Word', async () => {
  for (const sheet of [lesson, remediation]) {
    const bytes = await documents.build('sheetDocx', { sheet, mark: ['EPP Bétéville', '2026-2027', 'Aya Kouassi'] });
    const text = readOfficeFile(bytes).get('word/document.xml')!.documentElement!.textContent;
    expect(text).toContain('craie & ardoise');
    expect(text).toContain('EPP Bétéville\u00A0· 2026-2027   —   AYA KOUASSI');
    // The sheet has plain spaces and a dash here; the Word file has a minus sign and no-break
    // spaces instead.
    expect(text).toContain('9\u00A0−\u00A02\u00A0=\u00A0……'); // no line ends within it
  }
});
