import { apiPath } from '../../../api/apiPath';
import type { ActiveClass } from '../../../core/activeClass';
import { failureText } from '../../../data/client/apiClient';
import type { ResultsKind, ResultsRequest } from '../../../core/classResults';

/** A class in one school year. */
export type ClassYear = Pick<ActiveClass, 'schoolId' | 'classId' | 'schoolYear'>;

export interface ResultsSource {
  /** Names the copy that the phone keeps of the answer; its second field is the class. */
  readonly key: string;
  readonly path: string;
  /** Shown where the backend refuses without a reason. */
  readonly refused: string;
}

/** Where the backend answers a document, and under which name the phone keeps it. */
export function resultsSource(
  { schoolId, classId, schoolYear }: ClassYear,
  { kind, student_id = '', type_evaluation = '', mois }: ResultsRequest,
): ResultsSource {
  const ofYear = apiPath`?school_id=${schoolId}&annee_scolaire=${schoolYear}`;
  const sources: Record<ResultsKind, () => ResultsSource> = {
    releveEleve: () => ({
      key: `releve|${classId}|${student_id}|${schoolYear}`,
      path: apiPath`/classes/${classId}/students/${student_id}/releve` + ofYear,
      refused: failureText('Le chargement du relevé'),
    }),
    resultatsEvaluation: () => ({
      key: `resultats|${classId}|${schoolYear}|${type_evaluation}`,
      path: apiPath`/classes/${classId}/resultats-evaluation` + ofYear + apiPath`&type_evaluation=${type_evaluation}`,
      refused: failureText('Le chargement des résultats'),
    }),
    statistiquesClasse: () => ({
      key: `statistiques|${classId}|${schoolYear}`,
      path: apiPath`/classes/${classId}/statistiques` + ofYear,
      refused: failureText('Le chargement des statistiques'),
    }),
    compositionMensuelle: () => ({
      key: `composition_mensuelle|${classId}|${schoolYear}|${mois ?? 'mois_en_cours'}`,
      path: apiPath`/classes/${classId}/composition-mensuelle` + ofYear + (mois ? apiPath`&mois=${mois}` : ''),
      refused: failureText('Le chargement de la composition mensuelle'),
    }),
  };
  return sources[kind]();
}
