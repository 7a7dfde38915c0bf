/*
 * Shows the figures of a class and its list of pupils for one evaluation, and exports or shares
 * that table. The screen holds the evaluation and the order of the list; `useResults` loads the
 * evaluation, `ShownResults` stands in while there is nothing to show, and `ResultsOfClass` draws
 * what came. When no evaluation is given, the one due is asked for first, and its results decide
 * which one is shown. Tapping a pupil opens a sheet built from the results already on screen.
 */
import { ArrowDownUp, Download, Share2 } from 'lucide';
import { useCallback, useMemo, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { isMonthly } from '../../../core/evaluations';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { useRows } from '../../../ui/lists/useRows';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { evaluationToMark, type EvaluationResults, type PupilEvaluationRow } from '../../marks';
import { useNamesakes } from '../../pupils';
import { chooseExportFormat } from '../../reportCards';
import { averageBaseOf } from '../averages';
import { HeaderChips } from '../ChipStrip';
import { createResults, shareResults } from '../sharing/resultDocuments';
import { useClassLabel } from '../../schools';
import { ShownResults } from '../ShownResults';
import { useLast, useResults } from '../useResults';
import { classFigures, evaluationChoices, evaluationToShow, listedResults } from './evaluationResults';
import css from './EvaluationResultsScreen.module.css';
import { ResultRow } from './ResultRow';

export interface EvaluationResultsGiven {
  schoolClass: ActiveClass;
  /**
   * Left out, the screen settles on one itself from the first results it gets.
   */
  evaluation?: string;
}

/**
 * Outside the component, so that `useResults` receives the same object on every render.
 */
const texts = { failed: 'Impossible de charger les résultats.', withReason: true };

/** The results of a whole class in one evaluation. */
export default function EvaluationResultsScreen({ schoolClass, evaluation: first }: EvaluationResultsGiven) {
  const app = useApp();
  // Worked out once, on the first render: the evaluation due cannot change while the screen stays
  // open.
  const [due] = useState(() => evaluationToMark(app, schoolClass));
  // Stays `undefined` until a chip is tapped or the first results settle it; `due` stands in
  // meanwhile.
  const [chosen, setEvaluation] = useState(first);
  const evaluation = chosen ?? due;
  const shown = useResults(schoolClass, { kind: 'resultatsEvaluation', type_evaluation: evaluation }, texts);
  const { results } = shown;
  // Sets state while rendering, which React answers by rendering again at once. The test on
  // `chosen` keeps this from looping, as `evaluationToShow` returns a string. If `Composition 2`
  // is due without a single mark and `Composition 1` is the latest composition entered, the screen
  // moves to `Composition 1`.
  if (results && chosen === undefined) setEvaluation(evaluationToShow(results, due, schoolClass.level ?? ''));
  const [byRank, setByRank] = useState(true);
  const classLabel = useClassLabel(schoolClass);
  // The chips are built from this and not from `results`, because without results
  // `evaluationChoices` can offer nothing but the current evaluation.
  const known = useLast(results);
  const exportTable = async (what: 'Exporter' | 'Partager') => {
    const format = await chooseExportFormat(app.navigator, `${what} le tableau de la classe`);
    // Without a format, nothing is created or shared.
    if (!format) return;
    // The order on screen goes into the document: `rang` or `alphabetique`.
    const wanted = { kind: 'evaluation', evaluation, order: byRank ? 'rang' : 'alphabetique' } as const;
    await (what === 'Exporter' ? createResults : shareResults)(app, schoolClass, wanted, format);
  };
  // The footer waits for results, while the chips do not: another evaluation can still be chosen
  // when one fails to load.
  return (
    <Page
      header={
        <>
          <ScreenHeader title="Résultats" subtitle={classLabel} />
          <HeaderChips
            label="Évaluation"
            options={evaluationChoices(known, evaluation)}
            value={evaluation}
            onChange={setEvaluation}
          />
        </>
      }
      onRefresh={shown.retry}
      footer={
        results && (
          <div className={css.foot}>
            <BigButton secondary icon={Download} label="Exporter" onTap={() => exportTable('Exporter')} />
            <BigButton icon={Share2} label="Partager" onTap={() => exportTable('Partager')} />
          </div>
        )
      }
    >
      <ShownResults of={shown}>
        {(loaded) => (
          <ResultsOfClass
            results={loaded}
            lacksMarks={shown.from?.lacksMarks !== undefined}
            evaluation={evaluation}
            schoolClass={schoolClass}
            byRank={byRank}
            onOrder={setByRank}
          />
        )}
      </ShownResults>
    </Page>
  );
}

interface ResultsOfClassProps {
  results: EvaluationResults;
  /** Which is said above them. */
  lacksMarks: boolean;
  /**
   * Gives the title when the results have no `libelle`, and is also tested for being a month, so
   * the note on monthly compositions does not depend on `mensuelle` alone.
   */
  evaluation: string;
  schoolClass: ActiveClass;
  byRank: boolean;
  onOrder: (byRank: boolean) => void;
}

function ResultsOfClass({ results, lacksMarks, evaluation, schoolClass, byRank, onOrder }: ResultsOfClassProps) {
  const app = useApp();
  // `old` keeps the figures and the list on screen even when `effectif_classe` is 0 or missing;
  // otherwise such a count means no marks, and one sentence replaces them. The note on
  // recalculation is dropped when `lacksMarks` is set, since the state of the data is then told
  // above.
  const { libelle, statistiques, eleves, a_recalculer: old } = results;
  const base = averageBaseOf(results, schoolClass.level);
  // Sorting is memoised, so `useRows` gets a new array only when the pupils or the order change,
  // and not on each render.
  const listed = useRows(useMemo(() => listedResults(eleves, byRank), [eleves, byRank]));
  // Looked up by pupil id; a pupil without an entry gets `undefined`, which the row leaves out of
  // its details.
  const namesakes = useNamesakes(schoolClass.classId);
  // The sheet must show the results on screen, hence `results` and `base` among the dependencies:
  // new results give a new callback, and the rows are then drawn again with it.
  const openPupil = useCallback(
    async (pupil: PupilEvaluationRow) => {
      // Imported on tap, so drawing the list does not wait for the sheet; the module is evaluated
      // once and later taps reuse it.
      const { openPupilResultSheet } = await import('./PupilResultSheet');
      await openPupilResultSheet(app, schoolClass, { results, pupil, base });
    },
    [app, results, base, schoolClass],
  );
  return (
    <>
      <div>
        <h2 className={css.title}>{libelle ?? evaluation}</h2>
        {(results.mensuelle || isMonthly(evaluation)) && (
          <p className={css.note}>Composition mensuelle&nbsp;: ne compte pas dans la moyenne générale annuelle.</p>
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
          {old && !lacksMarks && (
            <p className={css.note}>
              {frenchSpaces(
                'Résultats à recalculer : les notes sont à jour ; moyennes et rangs seront actualisés après la synchronisation.',
              )}
            </p>
          )}
          <div className={css.listHead}>
            <p className={css.note}>Touchez un élève pour son résultat et l'envoi au parent.</p>
            <TextButton icon={ArrowDownUp} label={byRank ? 'Par rang' : 'A → Z'} onTap={() => onOrder(!byRank)} />
          </div>
          <SurfaceCard padding="2px 10px">
            <ul aria-label="Élèves">
              {listed.map((pupil) => (
                <ResultRow
                  key={pupil.student_id}
                  pupil={pupil}
                  born={namesakes.get(pupil.student_id)}
                  onTap={openPupil}
                />
              ))}
            </ul>
          </SurfaceCard>
        </>
      )}
    </>
  );
}
