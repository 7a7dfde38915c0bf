/*
 * Shows the absences of one day with a way to the month's summary, and offers to validate the
 * call. Counts come from `register`, the state of the call from `view.stored`, and `canCall`
 * decides whether anything about validation appears. The second line tells the half-days, or else
 * one of two notes. Nothing is drawn when the day has no class, does not count or is closed, or
 * when the register holds no pupil.
 */
import { Check, ChevronRight } from 'lucide';
import { useApp } from '../../../app';
import { frenchDayInYear, isClassDay } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useTap } from '../../../ui/useTap';
import { account } from '../../account';
import { absentHalfDaysOn, absentPupilsOn, callOn } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import { callsStayText } from '../wording';
import css from './DaySummaryCard.module.css';

/** How many are absent on the day, and its validation. */
export function DaySummaryCard({ view, shown, actions }: RegisterGiven) {
  const { day, today, year, monthOfFigures, canCall } = shown;
  const { register } = view;
  // Matters for the second line alone: `callsStayText` needs another phone, a call that can be
  // made but is not begun, and a day without absent half-days.
  const hasOtherPhones = useApp().service(account).hasOtherPhones();
  const openFigures = useTap(() => actions.openMonthSummary(monthOfFigures));
  const validate = useTap(() => actions.validateSelectedDay(day));
  // Computed after the hooks, which must also run when the card then returns null.
  const isFree = !year.counts(day) || register.closedDays.has(day);
  if (!isClassDay(day) || isFree || register.pupils.size === 0) return null;
  const absent = absentPupilsOn(register, day);
  const halfDays = absentHalfDaysOn(register, day);
  // A call that is 'commencé' is not yet 'validé', so it still gets the button to validate.
  const call = callOn(view.stored, day);
  const when = day === today ? "aujourd'hui" : `le ${frenchDayInYear(day)}`;
  return (
    <section className={css.card}>
      <div className={css.figures}>
        <span className={css.count} aria-hidden>
          {absent}
        </span>
        <div className={css.texts}>
          <p className={css.line}>
            {absent === 0 ? 'Aucun élève absent' : counted(absent, 'élève absent')} {when}
          </p>
          <p className={css.detail}>
            {halfDays > 0
              ? `${counted(halfDays, 'demi-journée')} d'absence`
              : hasOtherPhones && canCall && call === 'aucun'
                ? callsStayText
                : 'Seules les absences sont renseignées.'}
          </p>
        </div>
        <button type="button" className={css.more} onClick={openFigures}>
          <span>Voir le bilan</span>
          <AppIcon icon={ChevronRight} size={18} />
        </button>
      </div>
      {canCall &&
        (call === 'validé' ? (
          <p className={css.validated} data-testid="appel_valide">
            <AppIcon icon={Check} size={20} />
            Appel validé
          </p>
        ) : (
          <button type="button" className={css.validate} data-testid="valider_appel_barre" onClick={validate}>
            <AppIcon icon={Check} size={20} />
            Valider l'appel
          </button>
        ))}
    </section>
  );
}
