/*
 * Sums up one day in a card: how many pupils are absent, how many half-days that makes, and
 * whether the call is validated. The figures are worked out from `model` at each render, while the
 * validation is read from `view.stored.calledDays`. Weekends, uncounted days and closed days give
 * no card. Both buttons hand over to `actions`.
 */
import { Check, ChevronRight } from 'lucide-react';
import { frenchDayInYear } from '../../../core/days';
import { useTap } from '../../../ui/useTap';
import { absentHalfDaysOn, absentPupilsOn } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import { isClassDay, isCountedDay } from '../registerYear';
import css from './DaySummary.module.css';

/** How many are absent on the day, and its validation. */
export function DaySummary({ view, shown, actions }: RegisterGiven) {
  const { day, today, monthOfFigures } = shown;
  const { model } = view;
  // Both taps are prepared before the early return below, because React hooks must run in the same
  // order at each render, card or no card.
  const openFigures = useTap(() => actions.openFigures(monthOfFigures));
  const validate = useTap(() => actions.validate(day));
  // The half-open cases end here, so the counts below are made only for a class day that is
  // counted and not closed.
  if (!isClassDay(day) || !isCountedDay(day) || model.closedDays.has(day)) return null;
  const absent = absentPupilsOn(model, day);
  const halfDays = absentHalfDaysOn(model, day);
  // Completes the sentence of the count, as in "2 élèves absents aujourd'hui". The plural starts
  // above 1, and zero has a sentence of its own.
  const when = day === today ? "aujourd'hui" : `le ${frenchDayInYear(day)}`;
  return (
    <section className={css.card}>
      <div className={css.figures}>
        <span className={css.count} aria-hidden>
          {absent}
        </span>
        <div className={css.texts}>
          <p className={css.line}>
            {absent === 0
              ? 'Aucun élève absent'
              : `${absent} élève${absent > 1 ? 's' : ''} absent${absent > 1 ? 's' : ''}`}{' '}
            {when}
          </p>
          <p className={css.detail}>
            {halfDays === 0
              ? 'Seules les absences sont renseignées.'
              : `${halfDays} demi-journée${halfDays > 1 ? 's' : ''} d'absence`}
          </p>
        </div>
        <button type="button" className={css.more} onClick={openFigures}>
          <span>Voir le bilan</span>
          <ChevronRight size={18} aria-hidden />
        </button>
      </div>
      {day <= today &&
        (view.stored.calledDays.has(day) ? (
          <p className={css.validated} data-testid="appel_valide">
            <Check size={20} aria-hidden />
            Appel validé
          </p>
        ) : (
          <button type="button" className={css.validate} data-testid="valider_appel_barre" onClick={validate}>
            <Check size={20} aria-hidden />
            Valider l'appel
          </button>
        ))}
    </section>
  );
}
