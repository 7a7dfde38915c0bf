import { ArrowDownUp } from 'lucide-react';
import { useCallback, useMemo, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { isMonthly } from '../../../core/evaluations';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { useNotifier } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../ui/TextButton';
import type { EvaluationResults, PupilEvaluationRow } from '../../marks';
import { averageBaseOf } from '../averages';
import { ChipStrip } from '../ChipStrip';
import { ShownResults } from '../ShownResults';
import { useResults } from '../useResults';
import { classFigures, evaluationChoices, listedResults } from './evaluationResults';
import css from './EvaluationResultsScreen.module.css';
import { ResultRow } from './ResultRow';

export interface EvaluationResultsGiven {
  schoolClass: ActiveClass;
  evaluation?: string;
}

const texts = { failed: 'Impossible de charger les résultats.', withReason: true };

/** The results of a whole class in one evaluation. */
export default function EvaluationResultsScreen({ schoolClass, evaluation: first }: EvaluationResultsGiven) {
  const [evaluation, setEvaluation] = useState(first ?? 'Composition 1');
  const shown = useResults(schoolClass, { kind: 'resultatsEvaluation', type_evaluation: evaluation }, texts);
  const { results } = useNotifier(shown.view);
  // the chips stay while another evaluation is on its way
  const [known, setKnown] = useState(results);
  if (results && results !== known) setKnown(results);

  return (
    <Page
      header={
        <>
          <ScreenHeader title="Résultats" />
          <div className={css.chips}>
            <ChipStrip
              label="Évaluation"
              options={evaluationChoices(known, evaluation)}
              value={evaluation}
              onChange={setEvaluation}
            />
          </div>
        </>
      }
      onRefresh={() => shown.load()}
    >
      <ShownResults of={shown}>
        {(loaded) => <ResultsOfClass results={loaded} evaluation={evaluation} schoolClass={schoolClass} />}
      </ShownResults>
    </Page>
  );
}

interface ResultsOfClassProps {
  results: EvaluationResults;
  evaluation: string;
  schoolClass: ActiveClass;
}

function ResultsOfClass({ results, evaluation, schoolClass }: ResultsOfClassProps) {
  const { navigator } = useApp();
  const [byRank, setByRank] = useState(true);
  const { libelle, statistiques, eleves, a_recalculer: old } = results;
  const base = averageBaseOf(results, schoolClass.level);
  const listed = useMemo(() => listedResults(eleves, byRank), [eleves, byRank]);
  const openPupil = useCallback(
    async (pupil: PupilEvaluationRow) => {
      const { PupilResultSheet } = await import('./PupilResultSheet');
      await navigator.show(<PupilResultSheet results={results} pupil={pupil} base={base} />);
    },
    [navigator, results, base],
  );
  return (
    <>
      <div>
        <h2 className={css.title}>{libelle ?? evaluation}</h2>
        {(results.mensuelle || isMonthly(evaluation)) && (
          <p className={css.note}>Composition mensuelle : ne compte pas dans la moyenne générale annuelle.</p>
        )}
      </div>
      {!old && !statistiques.effectif_classe ? (
        <p className={css.empty}>Aucune note saisie pour cette évaluation.</p>
      ) : (
        <>
          <SurfaceCard padding="12px 4px">
            <dl className={css.figures}>
              {classFigures(statistiques, base).map(({ label, value }) => (
                <div key={label}>
                  <dd>{value}</dd>
                  <dt>{label}</dt>
                </div>
              ))}
            </dl>
          </SurfaceCard>
          {old && (
            <p className={css.note}>
              Résultats à recalculer : les notes sont à jour ; moyennes et rangs seront actualisés après la
              synchronisation.
            </p>
          )}
          <div className={css.listHead}>
            <p className={css.note}>Touchez un élève pour son résultat.</p>
            <TextButton icon={ArrowDownUp} label={byRank ? 'Par rang' : 'A → Z'} onTap={() => setByRank(!byRank)} />
          </div>
          <SurfaceCard padding="2px 10px">
            <ul aria-label="Élèves">
              {listed.map((pupil) => (
                <ResultRow key={pupil.student_id} pupil={pupil} onTap={openPupil} />
              ))}
            </ul>
          </SurfaceCard>
        </>
      )}
    </>
  );
}
