import { counted } from '../../../core/numbers';
import type { ClassStatistics, EvaluationAverage } from '../../marks';
import { averageText } from '../averages';

/** `93 %` of the pupils have an average of the year. */
export function classedShare({ effectif, effectif_avec_moyenne: classed }: ClassStatistics): string {
  return effectif >= 1 && typeof classed === 'number' ? `${Math.round((classed / effectif) * 100)} %` : '–';
}

export function rankingText({ a_recalculer, effectif, effectif_avec_moyenne: classed }: ClassStatistics): string {
  if (a_recalculer || typeof classed !== 'number')
    return 'Résultats à recalculer : moyennes et classement seront actualisés après la synchronisation.';
  return `${counted(classed, 'élève classé')} sur ${effectif} (moyenne annuelle requise).`;
}

/** One evaluation of the year: what is written, and how far its bar is filled. */
export function evolutionOf({ valeur, statut }: EvaluationAverage, base: number) {
  const known = typeof valeur === 'number';
  return {
    text: known ? averageText(valeur, base) : statut === 'A_RECALCULER' ? 'À recalculer' : 'Non renseigné',
    known,
    filled: known ? Math.min(1, Math.max(0, valeur / base)) : 0,
    complete: statut === 'COMPLETE',
  };
}
