/*
 * Tests what the page shows of a sheet: its header, its skills, the points and answers of an
 * evaluation, and the name of its file. The sheets are bare objects with just the fields that
 * matter, so the tests also show what happens where the others are missing. Cells are reached
 * through a draft, while the evaluation and the file name are read straight from the sheet.
 */
import { describe, expect, it } from 'vitest';
import { systemRandom } from '../../../core/random';
import { sheetFileName } from '../screen/fileName';
import { SheetDraft } from './draft';
import { answerKey, evaluationInstructions, pointsText } from './evaluation';
import { sheetHeader } from './header';
import { cellsInOrder } from './navigation';
import type { LessonSheet } from './sheet';
import { skillGroups } from './skills';

/**
 * Real randomness will do, because no line is added here and no expected value depends on a drawn
 * number.
 */
const draftOf = (sheet: LessonSheet) => new SheetDraft(sheet, systemRandom);

describe('what the page shows', () => {
  it('names the lesson where nothing else is known, and numbers theme and sequence in model B', () => {
    // With no header cell at all, the left box falls back to a single row without a key.
    expect(sheetHeader(draftOf({ position: 'Les sons' })).left).toEqual([{ label: 'LEÇON', text: 'Les sons' }]);
    const en_tete = { Theme: 'La ville', NumeroTheme: 3, Seance: 'Séance 2 / 5 : Lecture', Jour: 'Lundi' };
    // The theme number comes from the header and the sequence number from the sheet. 'CE 2' counts
    // as CE2 despite its space, hence SÉQUENCE and MATÉRIEL/OUTIL.
    const sheet = { modele: 'B_PNAPAS', niveau: 'CE 2', discipline: 'Mathematiques', sequence_num: 4, en_tete };
    const { left, right } = sheetHeader(draftOf(sheet));
    expect(left.map(({ label, text }) => `${label} : ${text}`)).toEqual([
      'THÈME 3 : La ville',
      'SÉQUENCE 4 : ',
      'SÉANCE 2/5 : Lecture',
      'SUPPORT : ',
      'MATÉRIEL/OUTIL : ',
      'DOCUMENTS : ',
    ]);
    // UNITÉ is missing because the sheet gives none; JOUR is there because it does.
    expect(right.map(({ label }) => label)).toEqual(['CLASSE', 'SEMAINE', 'JOUR', 'DURÉE', 'DATE', 'FICHE N°']);
  });

  it('writes a content once for the skills that share it', () => {
    const skill = (habilete: string, contenu = '') => ({ habilete, contenu });
    // The blank contents of c and d share the x of b; a has nothing before it to share. The plain
    // text is no skill, but it still counts, so e keeps index 5.
    const habiletes_contenus = [skill('a'), skill('b', 'x'), skill('c'), skill('d', ' '), 'texte', skill('e')];
    expect(skillGroups({ habiletes_contenus })).toEqual([[0], [1, 2, 3], [5]]);
    const cells = cellsInOrder(draftOf({ habiletes_contenus })).filter((cell) => cell.endsWith('.contenu'));
    expect(cells).toEqual(['hab.0.contenu', 'hab.1.contenu', 'hab.5.contenu']);
  });

  // A decimal comma is read as well as a point and is what is written. The plural starts above
  // one: 1,5 has it, 0,5 does not.
  it.each([
    ['1,5', '1,5 points'],
    [2, '2 points'],
    [0.5, '0,5 point'],
    [undefined, ''],
    ['beaucoup', ''],
  ])('%s gives "%s"', (value, text) => expect(pointsText(value)).toBe(text));

  it('tells the answers and what they are worth', () => {
    // The first instruction has no number and takes its position, 1; the second keeps its 'b'. The
    // space after 'Écris 9.' goes.
    const consignes = [
      { texte: 'Écris 9. ', points: 2, corrige: '9', criteres: 'lisible' },
      { numero: 'b', texte: 'Compte.' },
    ];
    const evaluation = { consignes, total: '3' };
    expect(evaluationInstructions(evaluation)).toEqual(['1. Écris 9. (2 points)', 'b. Compte.']);
    expect(answerKey({ evaluation })).toEqual({
      title: 'CORRIGÉ ET BARÈME',
      lines: ['1. 9 (2 points) — lisible', 'b. —', 'Total : 3 points'],
    });
    // BARÈME stands in the title only where there are points to tell.
    expect(answerKey({ corrige_lignes: ['9'] })).toEqual({ title: 'CORRIGÉ', lines: ['9'] });
    expect(answerKey({})).toBeUndefined();
  });
});

it('a file is named after the lesson, without what file systems refuse', () => {
  // Months count from 0, so 9 is October.
  const moment = new Date(2026, 9, 5, 8, 7);
  const sheet = { discipline: 'Français / lecture', position: "Leçon 3: l'école", seance: 2 };
  expect(sheetFileName(sheet, moment)).toBe('Français_lecture_Leçon_3_l_école_S2_2026-10-05_0807');
  // Without a moment the name carries no date. The session gives S1 and its text is kept too.
  expect(sheetFileName({ ...sheet, seance: 'S1 : Ranger' })).toBe('Français_lecture_Leçon_3_l_école_S1_Ranger');
  expect(sheetFileName({}, moment)).toBe('fiche_2026-10-05_0807');
  const ofSession = (Position: string, Seance: string) =>
    sheetFileName({ discipline: 'Francais', niveau: 'CP1', en_tete: { Position, Seance } });
  // A position of this form stands for the discipline, and only the session number before the
  // slash is used: 1/108 gives S1.
  expect(ofSession('Remédiation PNAPAS – Lecture', '1/108 : La lettre')).toBe('Remédiation_Lecture_CP1_S1');
  expect(ofSession('Soutien PNAPAS – Lecture-écriture', 'Modèle : Fiche 2')).toBe('Soutien_Lecture-écriture_CP1');
});
