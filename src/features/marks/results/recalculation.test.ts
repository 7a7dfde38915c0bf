/*
 * Computes documents from a complete class, then lays a later, incomplete snapshot over them as if
 * they were older answers of the backend. Both tests check two things together: marks follow the
 * snapshot, and figures derived from marks become null.
 */
import { expect, test } from 'vitest';
import { classCalculator } from './calculator';
import type { ClassSnapshot, Mark } from '../../../core/classResults';
import { olderAnswerWithLocalMarks } from './recalculation';

const mark = (student_id: string, discipline: string, note_obtenue: number): Mark => ({
  student_id,
  discipline,
  note_obtenue,
  bareme: 50,
  type_evaluation: 'Composition 1',
});
const before: ClassSnapshot = {
  classroom_id: 'CLS-1',
  annee_scolaire: '2026-2027',
  niveau: 'CM1',
  eleves: [{ student_id: 'ama', nom: 'KOFFI' }],
  notes: [mark('ama', 'Mathematiques', 30), mark('ama', 'Exploitation de texte', 25)],
  appreciations: {},
  notes_completes: true,
  effacees: [],
};
/**
 * Its documents play the older answers: they know only 'ama', with 30 and 25.
 */
const calculator = classCalculator(before, '2026-11-20')!;
/** Since then: a pupil more, a mark changed, another erased; the phone no longer knows every mark. */
const now: ClassSnapshot = {
  ...before,
  eleves: [...before.eleves, { student_id: 'bio', nom: 'YAO' }],
  notes: [mark('ama', 'Mathematiques', 40), mark('bio', 'Mathematiques', 10)],
  appreciations: { ama: 'En progrès.' },
  notes_completes: false,
  effacees: [mark('ama', 'Exploitation de texte', 25)],
};

test('the marks of an older answer become current, its figures are emptied', () => {
  const evaluation = olderAnswerWithLocalMarks(calculator.evaluation('Composition 1')!, now, {
    kind: 'resultatsEvaluation',
  });
  expect(evaluation.a_recalculer).toBe(true);
  // For 'ama' 30 becomes 40 and the erased 25 goes; 'bio', unknown to the older answer, gets a row
  // of his own.
  expect(evaluation.eleves.map(({ notes, rang, total }) => ({ notes, rang, total }))).toEqual([
    { notes: { Mathematiques: 40 }, rang: null, total: null },
    { notes: { Mathematiques: 10 }, rang: null, total: null },
  ]);
  expect(evaluation.eleves[0]!.moyenne).toMatchObject({ valeur: null, statut: 'A_RECALCULER', total_points: null });
  // The head count stays that of the older answer, 1, although there are now two rows.
  expect(evaluation.statistiques).toMatchObject({ effectif: 1, moyenne_classe: null });
});

test('a transcript and the statistics lose every stale figure', () => {
  const transcript = olderAnswerWithLocalMarks(calculator.transcript('ama')!, now, {
    kind: 'releveEleve',
    student_id: 'ama',
  });
  // Neither older mark survives: one is replaced by the local 40, the other is among the erased.
  expect(transcript.notes.map(({ discipline, note_obtenue }) => [discipline, note_obtenue])).toEqual([
    ['Mathematiques', 40],
  ]);
  expect(transcript.appreciation).toBe('En progrès.');
  const statistics = olderAnswerWithLocalMarks(calculator.statistics(), now, { kind: 'statistiquesClasse' });
  for (const document of [transcript, statistics]) {
    // Searching the serialised text reaches figures at any depth. A rank that is still an object
    // is caught too, as its match would end in a number instead of null.
    const figures = JSON.stringify(document).match(/"(valeur|rang|total_points|moyenne_generale)":[^,}]+/g)!;
    expect(figures.every((figure) => figure.endsWith('null'))).toBe(true);
  }
});
