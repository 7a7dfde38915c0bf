import { isMonthly, monthlyPrefix, narrowEvaluationLabel } from '../../core/evaluations';

/** `Compo. 1`, as titles name an evaluation. */
export const shortEvaluationLabel = (evaluation: string): string => evaluation.replaceAll('Composition', 'Compo.');

/** `Compo. 1`, `Passage`, on one line. */
export const evaluationColumnLabel = (evaluation: string): string =>
  narrowEvaluationLabel(evaluation).replace('\n', ' ');

/** `Mars`, `Compo. 1`, `Ex. blanc 2`: for chips, messages and file names. */
export const shareLabelOfEvaluation = (evaluation: string): string =>
  isMonthly(evaluation)
    ? evaluation.slice(monthlyPrefix.length)
    : shortEvaluationLabel(evaluation).replaceAll('Examen blanc', 'Ex. blanc');
