/*
 * Shows the results of one attached class for a chosen period, with an export where names are
 * shared. The period goes to `useClassResults`, which gives the answer and the periods on offer;
 * the nature of the results then decides between `ObservedClass` and `RankedClass`. Qualitative
 * results have neither a choice of period nor an export.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassEntry, ClassResultsAnswer } from '../../../core/directorAnswers';
import { useState } from 'react';
import { evaluationPeriods } from '../../../core/evaluations';
import { Select } from '../../../ui/fields/Select';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { classTitle } from '../classes/classTexts';
import { AwaitedAnswer } from '../../direction';
import { ExportMenu } from './ExportMenu';
import { ObservedClass } from './ObservedClass';
import css from './results.module.css';
import { RankedClass } from './RankedClass';
import { useClassResults } from './useClassResults';

interface AttachedClassScreenProps {
  establishment: string;
  entry: Received<ClassEntry>;
}

/** One attached class as its director may read it. */
export default function AttachedClassScreen({ establishment, entry }: AttachedClassScreenProps) {
  // The entry counts for the first render alone; afterwards the period changes through the
  // selector.
  const [period, setPeriod] = useState(entry.derniere_periode?.type_evaluation ?? 'ANNUEL');
  const { answer, failure, offered, reload } = useClassResults(establishment, entry, period);
  // Empty until an answer is there, so the conditions below can read its fields without a check.
  const data: Received<ClassResultsAnswer> = answer?.data ?? {};
  // When the current period is not among these options, the selector shows ANNUEL.
  const periods = evaluationPeriods(offered).map(([value, label]) => ({ value, label }));
  // The entry is asked as well, because the answer's own `nature` is unknown while it loads and
  // the selector would otherwise appear for a moment.
  const qualitative = data.nature === 'qualitatif' || entry.resultats_annuels?.nature === 'qualitatif';
  // An offline copy gives no export, and `nominatif` must be exactly true: a missing value counts
  // as not shared.
  const mayExport = answer && data.nominatif === true && !answer.fromOfflineCopy && !qualitative;
  return (
    <Page
      header={
        <ScreenHeader
          title={classTitle(entry) || 'Classe'}
          actions={
            mayExport && (
              <ExportMenu name={entry.nom ?? ''} attachment={String(entry.rattachement_id)} period={period} />
            )
          }
        />
      }
      onRefresh={reload}
    >
      {!qualitative && (
        <div className={css.periods}>
          <Select
            name="Période"
            options={periods}
            value={periods.some(({ value }) => value === period) ? period : 'ANNUEL'}
            onChange={setPeriod}
          />
        </div>
      )}
      {answer ? (
        qualitative ? (
          <ObservedClass answer={answer} />
        ) : (
          <RankedClass answer={answer} />
        )
      ) : (
        <AwaitedAnswer failure={failure} onRetry={reload} />
      )}
    </Page>
  );
}
