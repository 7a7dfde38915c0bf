import { isMonthly, monthlyPrefix } from '../../core/evaluations';

/** `Compo. 1`, as titles name an evaluation. */
export const shortEvaluationLabel = (evaluation: string): string => evaluation.replaceAll('Composition', 'Compo.');

/** `Compo. 1`, `Passage`: for narrow columns and segments. */
export const evaluationColumnLabel = (evaluation: string): string =>
  evaluation === 'Composition de passage' ? 'Passage' : shortEvaluationLabel(evaluation);

/** `Mars`, `Compo. 1`, `Ex. blanc 2`: for chips, messages and file names. */
export const shareLabelOfEvaluation = (evaluation: string): string =>
  isMonthly(evaluation)
    ? evaluation.slice(monthlyPrefix.length)
    : shortEvaluationLabel(evaluation).replaceAll('Examen blanc', 'Ex. blanc');
