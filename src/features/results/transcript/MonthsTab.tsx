/*
 * Lists a pupil's monthly compositions with average, rank and observation, and offers each month's
 * result for sending when its name is tapped. All of it comes from the transcript passed in;
 * nothing is loaded or kept here. When the transcript awaits recalculation, a notice appears above
 * the table and the ranks are replaced, while averages and observations remain.
 */
import { Share2 } from 'lucide';
import { useApp } from '../../../app';
import { monthlyPrefix } from '../../../core/evaluations';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useTap } from '../../../ui/useTap';
import type { MonthOfPupil } from '../../marks';
import { averageBaseOf, averageText, rankOnScreen } from '../averages';
import { offerEvaluationResult } from '../sharing/offerEvaluationResult';
import css from './MonthsTab.module.css';
import { ToRecalculate } from './ResultCard';
import type { TranscriptOf } from './transcriptOf';

/**
 * A component of its own because useTap is a hook: called once in each button, it lets the number
 * of months vary between renders.
 */
const MonthButton = ({ month, onTap }: { month: string; onTap: () => unknown }) => (
  <button type="button" className={css.month} onClick={useTap(onTap)}>
    {month}
    <AppIcon icon={Share2} size={13} />
  </button>
);

/** The monthly compositions of the pupil. */
export function MonthsTab({ transcript, schoolClass, pupil }: TranscriptOf) {
  const app = useApp();
  const months = transcript.compositions_mensuelles;
  const old = transcript.a_recalculer === true;
  // One base for all the rows, taken from the transcript and the level rather than from each
  // month.
  const base = averageBaseOf(transcript, schoolClass.level);
  // Recalculation comes first, so an outdated rank isn't shown even if there is one. Only then
  // does a missing rank read 'Non classé'.
  const rankOf = ({ rang }: MonthOfPupil) => (old ? 'À recalculer' : (rankOnScreen(rang, pupil.sexe) ?? 'Non classé'));
  // This return must stay below useApp, so that the hook runs whether or not there are months.
  if (months.length === 0)
    return (
      <p className={css.empty}>
        {
          'Aucune composition mensuelle saisie pour cet élève.\nSaisie : « Détail de la classe » → « Composition mensuelle ».'
        }
      </p>
    );
  return (
    <>
      <p className={css.hint}>
        Ces moyennes ne comptent pas dans la moyenne générale. Touchez un mois pour l'envoyer au parent.
      </p>
      {old && (
        <ToRecalculate text="Moyennes, rangs et observations des mois seront recalculés après la synchronisation." />
      )}
      <div className={css.scroller}>
        <table className={css.table}>
          <thead>
            <tr>
              <th>Mois</th>
              <th>Moyenne</th>
              <th>Rang</th>
              <th>Observation</th>
            </tr>
          </thead>
          <tbody>
            {months.map((month) => (
              <tr key={month.mois}>
                <th scope="row">
                  <MonthButton
                    month={month.mois}
                    onTap={() => offerEvaluationResult(app, schoolClass, pupil, monthlyPrefix + month.mois)}
                  />
                </th>
                <td className={css.average}>{averageText(month.moyenne.valeur, base)}</td>
                <td>{rankOf(month)}</td>
                <td>{month.observation ?? '-'}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </>
  );
}
