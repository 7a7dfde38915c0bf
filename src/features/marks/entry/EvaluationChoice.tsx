/*
 * Offers the evaluations of a level as one row of options, with the monthly ones behind a last
 * option that opens a sheet loaded on demand. Both ways end in `onChoose` with the full name of
 * the evaluation; the parent holds the choice and passes it back as `evaluation`. Below the row
 * stands the official date, where the calendar of the school year has one for it.
 */
import { CalendarDays } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { formatLongFrenchDate } from '../../../core/days';
import { compositionNamesForLevel, isMonthly, monthlyPrefix, narrowEvaluationLabel } from '../../../core/evaluations';
import { ChoiceGroup } from '../../../ui/choices/ChoiceGroup';
import { FittedLines, FittedTogether } from '../../../ui/texts/FittedText';
import { evaluationsOfLevel, schoolCalendar } from '../../calendar';
import { useTap } from '../../../ui/useTap';
import css from './EvaluationChoice.module.css';

interface EvaluationChoiceProps {
  schoolClass: ActiveClass;
  evaluation: string;
  months: readonly string[];
  onChoose: (evaluation: string) => void;
}

/**
 * Cuts by length without looking for the prefix, so it must be given a monthly name.
 */
const monthOf = (evaluation: string) => evaluation.slice(monthlyPrefix.length);

/** The compositions of the level side by side, the months behind one button. */
export function EvaluationChoice({ schoolClass, evaluation, months, onChoose }: EvaluationChoiceProps) {
  const app = useApp();
  const { level = '', schoolYear } = schoolClass;
  const monthly = isMonthly(evaluation);
  const chooseMonth = async () => {
    const { ChoiceSheet } = await import('../../../ui/dialogs/ChoiceSheet');
    // A monthly evaluation in use that `months` lacks is put first, so that the sheet can show it
    // as current: with A and B listed and C in use, the options are C, A, B.
    const listed = months.includes(evaluation) || !monthly ? months : [evaluation, ...months];
    const chosen = await app.navigator.show<string>(
      <ChoiceSheet
        icon={CalendarDays}
        title="Composition mensuelle"
        subtitle="Elle ne compte pas dans la moyenne générale annuelle."
        options={listed.map((name) => ({ value: name, label: monthOf(name) }))}
        current={evaluation}
      />,
    );
    // An empty answer leaves the evaluation as it is.
    if (chosen) onChoose(chosen);
  };
  const openMonths = useTap(chooseMonth);
  // Its value only marks the option within the row and must not reach `onChoose`: `onChange` turns
  // it into the opening of the sheet. While a monthly evaluation is in use, this option is the
  // selected one and bears the name of the month.
  const byMonth = { value: 'mois', label: `${monthly ? monthOf(evaluation) : 'Mois'} ▾` };
  const year = app.service(schoolCalendar).current()[schoolYear];
  const date = year && evaluationsOfLevel(year, level).find(({ type }) => type === evaluation)?.date;
  return (
    <div className={css.choice}>
      <FittedTogether>
        <ChoiceGroup
          label="Évaluation"
          className={monthly ? css.withMonth : css.evaluations}
          optionClassName={css.evaluation}
          options={[
            ...compositionNamesForLevel(level).map((name) => ({ value: name, label: narrowEvaluationLabel(name) })),
            ...(monthly || months.length > 0 ? [byMonth] : []),
          ]}
          value={monthly ? byMonth.value : evaluation}
          onChange={(value) => (value === byMonth.value ? openMonths?.({ currentTarget: undefined }) : onChoose(value))}
        >
          {({ label }) => <FittedLines text={label} />}
        </ChoiceGroup>
      </FittedTogether>
      {date && <p className={css.date}>Date officielle&nbsp;: {formatLongFrenchDate(date)}</p>}
    </div>
  );
}
