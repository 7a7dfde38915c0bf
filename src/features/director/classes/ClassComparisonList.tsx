/*
 * Fetches the figures of the classes for one evaluation and shows a line for each. The period is
 * part of the entry's name, so the answer for one period is not kept in place of another's. A
 * class without synchronised marks stays in the list, with a sentence instead of figures.
 */
import type { Received } from '../../../api/answerForm';
import type { ComparedClass } from '../../../core/directorAnswers';
import { nameWithLevel } from '../../../core/levels';
import { formatWholePercent } from '../../../core/numbers';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { DirectorCachedView } from '../../direction';
import { formatFigure } from '../shared/formatFigure';
import css from './classes.module.css';

/** Every class in one evaluation; it scrolls by itself. */
export const ClassComparisonList = ({ establishment, period }: { establishment: string; period: string }) => (
  <div className={css.comparison}>
    <DirectorCachedView
      establishment={establishment}
      entry={`comparaison|${period}`}
      fetch={(api) => api.fetchComparison(period)}
    >
      {({ data: { classes = [] } }) =>
        classes.length === 0 ? (
          <p className={css.none}>Aucune classe concernée.</p>
        ) : (
          <ul>
            {classes.map((one, index) => (
              <li key={index} className={css.compared}>
                <strong className={css.name}>{nameWithLevel(one.classe, one.niveau)}</strong>
                <span className="body-text">{frenchSpaces(comparisonLine(one))}</span>
              </li>
            ))}
          </ul>
        )
      }
    </DirectorCachedView>
  </div>
);

/**
 * Anything but true in `donnees_disponibles` ends before the figures. Past that the average stands
 * over its own base, so a base of 10 gives "/ 10" and a missing one "/ 20"; other missing parts
 * reach the formatters as undefined.
 */
export function comparisonLine({ donnees_disponibles, statistiques, par_sexe }: Received<ComparedClass>): string {
  if (donnees_disponibles !== true) return 'Aucune note synchronisée pour cette période.';
  return [
    `Moyenne ${formatFigure(statistiques?.moyenne)} / ${statistiques?.base ?? 20}`,
    `réussite ${formatWholePercent(statistiques?.taux_reussite)}`,
    `filles ${formatWholePercent(par_sexe?.filles?.taux_reussite)}`,
    `garçons ${formatWholePercent(par_sexe?.garcons?.taux_reussite)}`,
  ].join(' · ');
}
