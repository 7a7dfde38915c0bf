import { compositionNamesForLevel, evaluationNamesForLevel } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import type { EvaluationResults, PupilEvaluationRow } from '../../marks';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { formatDecimalComma, formatMarkShort, sortedByRank } from '../../reportCards';
import { shareLabelOfEvaluation } from '../evaluationNames';

type Known = Pick<EvaluationResults, 'evaluations_disponibles' | 'evaluations_saisies'>;

/** The evaluations to choose from: a month only once it has marks. */
export function evaluationChoices(results: Known | undefined, current: string) {
  const entered = results?.evaluations_saisies ?? [];
  const offered = (results?.evaluations_disponibles ?? [])
    .filter(({ type_evaluation: type, mensuelle }) => mensuelle !== true || entered.includes(type) || type === current)
    .map(({ type_evaluation }) => type_evaluation);
  return (offered.length > 0 ? offered : [current]).map((value) => ({ value, label: shareLabelOfEvaluation(value) }));
}

/** Where the one that is being marked has no marks yet: the latest composition that has some; a month only without any. */
export function evaluationToShow(
  { eleves, evaluations_saisies }: Pick<EvaluationResults, 'eleves' | 'evaluations_saisies'>,
  due: string,
  level: string,
): string {
  if (eleves.some(({ notes }) => Object.values(notes ?? {}).some((mark) => typeof mark === 'number'))) return due;
  const latestOf = (names: readonly string[]) => names.findLast((name) => evaluations_saisies?.includes(name));
  return latestOf(compositionNamesForLevel(level)) ?? latestOf(evaluationNamesForLevel(level)) ?? due;
}

/** By name, as in every list of the class; or by rank, ties by name and pupils without a rank last. */
export function listedResults(eleves: readonly PupilEvaluationRow[], byRank: boolean): readonly PupilEvaluationRow[] {
  const byName = sortPupilsByName(eleves);
  return byRank ? sortedByRank(byName, ({ rang }) => rang?.rang) : byName;
}

/** Marks have changed since the last averages, or came without the others of the class. */
export const awaitsAverage = ({ moyenne, notes }: PupilEvaluationRow): boolean =>
  moyenne.statut === 'A_RECALCULER' && Object.keys(notes).length > 0;

/** The line below a pupil's name. */
export function resultLine(pupil: PupilEvaluationRow): string {
  const { total, total_bareme, moyenne, observation } = pupil;
  if (typeof moyenne.valeur !== 'number') return awaitsAverage(pupil) ? 'À recalculer' : 'Pas de note';
  return [
    `${formatMarkShort(total)} / ${formatMarkShort(total_bareme)}`,
    moyenne.statut !== 'COMPLETE' && 'incomplète',
    observation,
  ]
    .filter(Boolean)
    .join(' · ');
}

export interface ClassFigure {
  readonly label: string;
  readonly value: string;
}
/** The class in four figures. */
export function classFigures(statistics: EvaluationResults['statistiques'], base: number): ClassFigure[] {
  const { moyenne_classe, plus_forte, plus_faible, nb_moyenne, effectif_classe } = statistics;
  return [
    { label: 'Moyenne\nde la classe', value: formatDecimalComma(moyenne_classe) },
    { label: 'Plus forte', value: formatDecimalComma(plus_forte) },
    { label: 'Plus faible', value: formatDecimalComma(plus_faible) },
    {
      label: `Moyenne\n≥ ${frenchNumber(base / 2)}`,
      value: typeof nb_moyenne === 'number' ? `${nb_moyenne} / ${effectif_classe ?? 0}` : '–',
    },
  ];
}
