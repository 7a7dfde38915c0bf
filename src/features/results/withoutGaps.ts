import { classAverages, type ClassStatistics, type ResultsDocuments, type ResultsKind } from '../marks';
import { valueAt } from '../../core/valueAt';

const evaluation = {
  evaluations_disponibles: [],
  evaluations_saisies: [],
  matieres: [],
  eleves: [],
  statistiques: { effectif: 0, effectif_classe: 0 },
};
const empty: Readonly<Record<ResultsKind, object>> = {
  releveEleve: {
    eleve: {},
    notes: [],
    resultats: { evaluations: {}, mga: null },
    appreciation: '',
    compositions_mensuelles: [],
    rangs_evaluations: {},
    matieres: [],
  },
  resultatsEvaluation: evaluation,
  compositionMensuelle: { ...evaluation, mois_disponibles: [], mois_saisis: [] },
  statistiquesClasse: { effectif: 0, evolution_par_evaluation: {} },
};

/** An answer may leave out what it has nothing to say of, or have null there: screens then find it empty. */
export const withoutGaps = <K extends ResultsKind>(kind: K, answer: ResultsDocuments[K]): ResultsDocuments[K] => ({
  ...answer,
  ...Object.fromEntries(
    Object.entries(empty[kind]).map(([member, nothing]: [string, unknown]) => {
      const given: unknown = valueAt(answer, member);
      return [member, kindOf(given) === kindOf(nothing) ? given : nothing];
    }),
  ),
  ...('evolution_par_evaluation' in answer && withClassAverages(answer)),
});

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : value === null ? 'nothing' : typeof value);

/** A backend, or a copy of its answer, may have them otherwise than the results of each evaluation. */
function withClassAverages({ evolution_par_evaluation, resultats_par_eleve }: ClassStatistics) {
  const pupils = Object.values(resultats_par_eleve ?? {}).filter(({ evaluations }) => evaluations);
  return pupils.length > 0 && { evolution_par_evaluation: classAverages(evolution_par_evaluation ?? {}, pupils) };
}
