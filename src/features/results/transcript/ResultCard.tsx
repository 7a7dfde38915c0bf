/*
 * Draws the card of one composition for one pupil: average, total and rank where `valeur` is a
 * number, else a sentence or notice that says why there is none. The same check on `valeur`
 * decides whether the share button has an action, so what cannot be shown cannot be shared either.
 * The data come from `TranscriptOf`, and `awaitsAverage` and `lacksMarks` choose between the texts
 * that replace the figures. `Figure` lays out one value with its base.
 */
import { RefreshCw, Share2 } from 'lucide';
import type { ReactNode } from 'react';
import { useApp } from '../../../app';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { IconButton } from '../../../ui/IconButton';
import { FittedText } from '../../../ui/texts/FittedText';
import { formatDecimalComma, formatMarkShort, rankWords } from '../../reportCards';
import { averageBaseOf } from '../averages';
import { shortEvaluationLabel } from '../evaluationNames';
import { offerEvaluationResult } from '../sharing/offerEvaluationResult';
import css from './ResultCard.module.css';
import { awaitsAverage } from './transcript';
import type { TranscriptOf } from './transcriptOf';

/** Average, total and rank of the pupil in one composition. */
export function ResultCard({ evaluation, ...of }: TranscriptOf & { evaluation: string }) {
  const { transcript, schoolClass, pupil, lacksMarks } = of;
  const app = useApp();
  // An evaluation without results has no entry, hence `result?.valeur`. Once that is known to be a
  // number, `result` is known to exist, and the figures below read it directly.
  const result = transcript.resultats.evaluations[evaluation];
  // Looked up apart from the result: an average may stand without a rank, which is then a dash
  // with no class size. The raised suffix is what `rankWords` leaves after the digits, so its text
  // must begin with the rank: from "12e", `slice(2)` keeps "e".
  const rank = transcript.rangs_evaluations[evaluation];
  const base = averageBaseOf(transcript, schoolClass.level);
  // Without an average the order of the questions counts. `awaitsAverage` comes first, so the
  // `lacksMarks` sentences are reached only where the transcript has no mark for this evaluation
  // or its status is `NON_CALCULABLE`.
  return (
    <SurfaceCard testId="resultat_evaluation">
      <div className={css.head}>
        <h2 className={css.title}>Résultats · {shortEvaluationLabel(evaluation)}</h2>
        <IconButton
          icon={Share2}
          label="Envoyer ou partager ce résultat"
          onTap={
            typeof result?.valeur === 'number'
              ? () => offerEvaluationResult(app, schoolClass, pupil, evaluation)
              : undefined
          }
          testId="partager_resultat"
        />
      </div>
      {typeof result?.valeur !== 'number' ? (
        awaitsAverage(transcript, evaluation) ? (
          <ToRecalculate text="Moyenne, total et rang seront recalculés après la synchronisation. Les notes ci-dessous sont à jour." />
        ) : (
          <p className={css.empty}>
            {lacksMarks
              ? 'Les notes de cette composition ne sont pas encore sur ce téléphone.'
              : 'Aucune note saisie pour cette composition.'}
          </p>
        )
      ) : (
        <>
          <dl className={css.figures}>
            <Figure label="Moyenne" of={base}>
              {formatDecimalComma(result.valeur)}
            </Figure>
            <Figure label="Total" of={result.total_bareme !== null && formatMarkShort(result.total_bareme)}>
              {formatMarkShort(result.total_points, '–')}
            </Figure>
            <Figure label="Rang" of={rank?.effectif_classe}>
              {rank ? (
                <>
                  {rank.rang}
                  <sup>{rankWords(rank.rang, pupil.sexe).slice(String(rank.rang).length)}</sup>
                </>
              ) : (
                '–'
              )}
            </Figure>
          </dl>
          {result.statut !== 'COMPLETE' && (
            <p className={css.incomplete}>Composition incomplète&nbsp;: toutes les matières ne sont pas notées.</p>
          )}
        </>
      )}
    </SurfaceCard>
  );
}

/**
 * `of` is what follows the slash: "12,5" with 20 reads "12,5 / 20". Undefined or `false` draws
 * neither slash nor base, so the total can pass `false` when `total_bareme` is null.
 */
const Figure = ({ label, of, children }: { label: string; of: ReactNode; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>
      <FittedText align="center">
        <strong>{children}</strong>
        {of && ` / `}
        {of}
      </FittedText>
    </dd>
  </div>
);

/** In place of figures that marks typed since have made old. */
export const ToRecalculate = ({ text }: { text: string }) => (
  <NoticeCard
    tone="alerte"
    icon={RefreshCw}
    title="Résultats à recalculer"
    message={text}
    testId="resultats_a_recalculer"
  />
);
