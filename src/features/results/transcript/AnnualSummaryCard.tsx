/*
 * Sums up a pupil's year in one card: the average and rank where an average exists, otherwise the
 * reason why there is none yet.
 */
import { Info, Medal } from 'lucide';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { incompleteText, notRanked } from '../../reportCards';
import { averageBaseOf, averageText, rankOnScreen } from '../averages';
import css from './AnnualSummaryCard.module.css';
import type { TranscriptOf } from './transcriptOf';

export function AnnualSummaryCard({ transcript, schoolClass, pupil }: TranscriptOf) {
  const average = transcript.resultats.mga?.valeur;
  // Tested by type rather than truthiness, so an average of 0 still counts as known.
  const known = typeof average === 'number';
  // Shown only beside a known average, to say that marks are missing from it.
  const gaps = transcript.notes_manquantes && incompleteText(transcript, schoolClass.level ?? '');
  // Needs both conditions: an average that is present stays on display even when the transcript is
  // marked for recalculation. This case also comes before the notRanked text.
  const old = !known && transcript.a_recalculer;
  return (
    <section className={css.card} data-testid="bilan_annuel">
      <AppIcon icon={known ? Medal : Info} size={26} />
      <div className={css.texts}>
        <h2 className={css.title}>Bilan annuel{old && ' : résultats à recalculer'}</h2>
        {known ? (
          <>
            <p>
              Moyenne générale <strong>{averageText(average, averageBaseOf(transcript, schoolClass.level))}</strong>
            </p>
            <p>
              Rang <strong>{rankOnScreen(transcript.rang, pupil.sexe) ?? 'non classé'}</strong>
            </p>
            {gaps && <p>{gaps}</p>}
          </>
        ) : (
          <p>
            {old
              ? 'Moyenne générale et rang seront recalculés après la synchronisation.'
              : (notRanked(transcript, schoolClass.level ?? '') ??
                `Moyenne générale et rang disponibles ${schoolClass.level === 'CM2' ? "après l'examen blanc" : 'après la composition de passage'}.`)}
          </p>
        )}
      </div>
    </section>
  );
}
