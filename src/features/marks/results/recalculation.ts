/*
 * Turns an older results document into one that can be shown beside newer local marks. The kind of
 * request picks the path: evaluations and transcripts first receive the snapshot's marks and then
 * lose their figures, while class statistics are only emptied. The two steps are separate, and the
 * objects passed in are copied, never changed. Whether the snapshot is complete decides what
 * becomes of an older mark that the phone does not hold.
 */
import type {
  AnnualSummary,
  Average,
  ClassSnapshot,
  ClassStatistics,
  EvaluationAverage,
  EvaluationResults,
  MonthlyResults,
  PupilEvaluationRow,
  ResultsDocuments,
  ResultsKind,
  ResultsRequest,
  Transcript,
} from '../../../core/classResults';

/**
 * Where the phone cannot compute results itself, an older answer of the backend serves: the phone's own marks are laid
 * over it, and every figure that depends on marks is emptied, so that no stale average or rank passes for a current one.
 */
export function olderAnswerWithLocalMarks<K extends ResultsKind>(
  answer: ResultsDocuments[K],
  snapshot: ClassSnapshot,
  request: ResultsRequest<K>,
): ResultsDocuments[K] {
  const documents: { [kind in ResultsKind]: (older: ResultsDocuments[kind]) => ResultsDocuments[kind] } = {
    releveEleve: (older) => emptiedTranscript(transcriptWithMarks(older, snapshot, request.student_id ?? '')),
    resultatsEvaluation: (older) => emptiedEvaluation(evaluationWithMarks(older, snapshot, request.type_evaluation)),
    compositionMensuelle: (older) => emptiedEvaluation(evaluationWithMarks(older, snapshot, request.type_evaluation)),
    statistiquesClasse: emptiedStatistics,
  };
  return documents[request.kind](answer);
}

const withoutFigures = { total: null, total_bareme: null, rang: null, observation: null };
const toRecalculate: Average = { valeur: null, statut: 'A_RECALCULER' };

/**
 * Point totals are nulled only where the average has them, so a plain average does not gain
 * fields. Its other fields stay.
 */
function emptied<T extends Average | EvaluationAverage>(average: T): T {
  const points = 'total_points' in average ? { total_points: null, total_bareme: null } : {};
  return { ...average, ...toRecalculate, ...points };
}
/**
 * A missing record gives an empty one, and an entry without an average is passed on as it is.
 */
const emptiedEach = (averages: Readonly<Record<string, EvaluationAverage>> | undefined) =>
  Object.fromEntries(Object.entries(averages ?? {}).map(([name, average]) => [name, average && emptied(average)]));

/**
 * Pupils missing from the older answer are added at the end with empty rows, so that their local
 * marks have somewhere to go. Pupils that only the older answer knows keep their rows.
 */
function evaluationWithMarks<T extends EvaluationResults | MonthlyResults>(
  answer: T,
  { eleves, notes, effacees, notes_completes }: ClassSnapshot,
  asked: string | undefined,
): T {
  // The name in the answer wins; the requested one serves only where the answer has none.
  const evaluation = answer.type_evaluation ?? asked;
  const known = new Set((answer.eleves ?? []).map(({ student_id }) => String(student_id)));
  const missing = eleves
    .filter(({ student_id }) => !known.has(student_id))
    .map((pupil): PupilEvaluationRow => ({
      student_id: pupil.student_id,
      nom: pupil.nom ?? '',
      prenoms: pupil.prenoms ?? '',
      sexe: pupil.sexe,
      contacts: pupil.contacts,
      notes: {},
      moyenne: toRecalculate,
      ...withoutFigures,
    }));
  const rows = [...(answer.eleves ?? []), ...missing].map((row) => {
    const isHere = (mark: { student_id: string; type_evaluation: string }) =>
      mark.student_id === String(row.student_id) && mark.type_evaluation === evaluation;
    // A mark whose value is null does not count as present, so with complete marks its subject
    // disappears from the row.
    const local = notes.filter((mark) => isHere(mark) && mark.note_obtenue !== null);
    const erased = new Set(effacees.filter(isHere).map(({ discipline }) => discipline));
    const present = new Set(local.map(({ discipline }) => discipline));
    // With complete marks, a subject absent here is gone, so only those present are kept. With
    // incomplete marks, absence proves nothing, and an older mark goes only if it was erased here.
    const kept = Object.entries(row.notes ?? {}).filter(([subject]) =>
      notes_completes ? present.has(subject) : !erased.has(subject),
    );
    const typed = local.map(({ discipline, note_obtenue }) => [discipline, note_obtenue!] as const);
    const anciens_baremes = {
      ...row.anciens_baremes,
      ...Object.fromEntries(local.map(({ discipline, bareme }) => [discipline, bareme])),
    };
    // Later entries win in fromEntries, so local marks must follow the kept ones: an older 30 and
    // a local 40 in one subject give 40.
    return { ...row, notes: Object.fromEntries([...kept, ...typed]), anciens_baremes };
  });
  return { ...answer, eleves: rows };
}

function emptiedEvaluation<T extends EvaluationResults | MonthlyResults>(answer: T): T {
  // The order of the spreads matters for each row: withoutFigures clears total_bareme, and the
  // next line puts it back, since the maximum is kept while the total is emptied.
  return {
    ...answer,
    a_recalculer: true,
    eleves: answer.eleves.map((row) => ({
      ...row,
      ...withoutFigures,
      total_bareme: row.total_bareme,
      moyenne: row.moyenne ? emptied(row.moyenne) : toRecalculate,
    })),
    statistiques: {
      effectif: answer.statistiques?.effectif ?? answer.eleves.length,
      effectif_classe: null,
      moyenne_classe: null,
      plus_forte: null,
      plus_faible: null,
      nb_moyenne: null,
    },
  };
}

function transcriptWithMarks(
  answer: Transcript,
  { notes, effacees, notes_completes, appreciations }: ClassSnapshot,
  pupil: string,
): Transcript {
  const keyOf = (mark: { type_evaluation: string; discipline: string }) => `${mark.type_evaluation}|${mark.discipline}`;
  // Unlike in evaluations, marks with a null value are not filtered out here: they replace the
  // older mark and are listed without a value.
  const own = notes.filter(({ student_id }) => student_id === pupil);
  const local = own.map(({ type_evaluation, discipline, note_obtenue, bareme }) => ({
    type_evaluation,
    discipline,
    note_obtenue,
    bareme,
    statut: 'SAISIE',
  }));
  // One pupil's mark is identified by evaluation and subject together. Erased marks count as
  // replaced too, otherwise the older answer would bring them back.
  const replaced = new Set([...own, ...effacees.filter(({ student_id }) => student_id === pupil)].map(keyOf));
  // A complete snapshot needs nothing from the older list; an incomplete one only overrides the
  // marks it knows about.
  const kept = notes_completes ? [] : (answer.notes ?? []).filter((mark) => !replaced.has(keyOf(mark)));
  return {
    ...answer,
    notes: [...kept, ...local],
    appreciation: appreciations[pupil] ?? answer.appreciation,
  };
}

/**
 * The two optional averages are emptied only where they exist, whereas the compositions average
 * and mga are always filled in, so that they read as awaiting calculation.
 */
const emptiedSummary = (summary: AnnualSummary): AnnualSummary => ({
  ...summary,
  moyenne_compositions: emptied(summary.moyenne_compositions ?? toRecalculate),
  ...(summary.moyenne_examens_blancs && { moyenne_examens_blancs: emptied(summary.moyenne_examens_blancs) }),
  ...(summary.moyenne_passage && { moyenne_passage: emptied(summary.moyenne_passage) }),
  mga: emptied(summary.mga ?? toRecalculate),
  evaluations: emptiedEach(summary.evaluations),
});

/**
 * The evaluation names stay as keys with null ranks, so it remains visible which evaluations had
 * one.
 */
const emptiedTranscript = (answer: Transcript): Transcript => ({
  ...answer,
  a_recalculer: true,
  resultats: emptiedSummary(answer.resultats),
  rang: null,
  rangs_evaluations: Object.fromEntries(Object.keys(answer.rangs_evaluations ?? {}).map((name) => [name, null])),
  compositions_mensuelles: (answer.compositions_mensuelles ?? []).map((month) => ({
    ...month,
    moyenne: emptied(month.moyenne),
    rang: null,
    observation: null,
  })),
});

/**
 * No marks are laid over statistics. The ranking is dropped altogether, as its order would itself
 * be stale, while each pupil's summary stays with emptied averages.
 */
const emptiedStatistics = (answer: ClassStatistics): ClassStatistics => ({
  ...answer,
  a_recalculer: true,
  effectif_avec_moyenne: null,
  moyenne_generale: null,
  meilleure_note: null,
  evolution_par_evaluation: emptiedEach(answer.evolution_par_evaluation),
  resultats_par_eleve: Object.fromEntries(
    Object.entries(answer.resultats_par_eleve ?? {}).map(([pupil, summary]) => [pupil, emptiedSummary(summary)]),
  ),
  classement: {},
});
