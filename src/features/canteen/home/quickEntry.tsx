/*
 * Asks for today's number of diners in a sheet and writes it into the month's report. The month
 * and the weekday are checked first; then the sheet's answer is awaited, which is the typed text,
 * the otherDay mark or nothing. withDiners makes the changed report, and a timed message tells the
 * outcome once the book has tried to keep it.
 */
import { useState } from 'react';
import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { formatShortDate, frenchMonthName, monthOfDay, weekday } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { numberProblem, typedNumber } from '../../../core/numbers';
import { routes } from '../../../routes';
import { AnswerButton } from '../../../ui/AnswerButton';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { byDate, type CanteenMonthlyReport } from '../report/canteenReport';
import { notKept } from '../report/reportStore';
import { canteenBook } from '../screen/canteenBook';
import css from './quickEntry.module.css';

/** Records today's diners without opening the canteen's screen. */
export async function quickCanteenEntry(app: App): Promise<void> {
  const { navigator, platform } = app;
  const tell = (text: string) => navigator.showTimedMessage(text);
  const openCanteen = () => void navigator.open(routes.canteen);
  const today = platform.clock.today();
  const book = app.service(canteenBook);
  const month = book.report.value.months[monthOfDay(today)];
  // A month flagged as exemple is treated like one that is not there.
  if (!month || month.exemple) {
    tell(`Commencez d'abord le rapport ${withDe(frenchMonthName(today))}.`);
    return openCanteen();
  }
  if (weekday(today) > 5) return tell('Pas de cantine le week-end. Ouvrez la Cantine pour saisir un autre jour.');

  const diners = month.jours.find(({ date }) => date === today)?.t;
  const answer = await navigator.show<string>(<CanteenQuickEntrySheet today={today} diners={diners ?? undefined} />);
  if (answer === undefined) return;
  if (answer === otherDay) return openCanteen();
  // An empty field and 0 both end as null, which stands for a day without diners, so clearing the
  // field undoes an earlier entry.
  const count = typedNumber(answer) ?? 0;
  const t = count >= 1 ? count : null;
  // Success is told only after the change was kept; otherwise the user sees the failure message
  // instead.
  if (!(await book.changeIfKept((report) => withDiners(report, today, t)))) return tell(notKept);
  const plural = count >= 2 ? 's' : '';
  tell(
    t === null
      ? "Cantine : aucun rationnaire enregistré pour aujourd'hui."
      : `Cantine : ${t} rationnaire${plural} enregistré${plural} pour aujourd'hui.`,
  );
}

/** A day that is not listed yet takes its place among the others. */
function withDiners(report: CanteenMonthlyReport, date: Day, t: number | null): CanteenMonthlyReport {
  const key = monthOfDay(date);
  // Present, because the caller turns back when the month is missing.
  const month = report.months[key]!;
  const place = month.jours.findIndex((day) => day.date === date);
  // Both branches copy the list and leave the old report untouched. A new day is sorted in by
  // date; a known one is replaced in its place, so the day is not listed twice.
  const jours = place < 0 ? [...month.jours, { date, t }].toSorted(byDate) : month.jours.with(place, { date, t });
  return { ...report, months: { ...report.months, [key]: { ...month, jours } } };
}

/**
 * Cannot be mistaken for typed text: the field cuts that to five characters, and this mark has
 * seven.
 */
const otherDay = '__outil';

function CanteenQuickEntrySheet({ today, diners = '' }: { today: Day; diners?: number | '' | undefined }) {
  const { close } = useRoute();
  const [text, setText] = useState(String(diners));
  // A problem blocks both ways to save: the button is unavailable and the field has no submit
  // action.
  const problem = numberProblem(text, { whole: true });
  const save = () => close(text);
  return (
    <Sheet title="Cantine : rationnaires du jour">
      <div className={css.entry}>
        <p className="body-text">{`${formatShortDate(today)} · laissez vide si la cantine est fermée.`}</p>
        <TextField
          outlined
          takesFocus
          label="Nombre de rationnaires"
          keyboard="numeric"
          value={text}
          onChange={(typed) => setText(typed.slice(0, 5))}
          onSubmit={problem ? undefined : save}
          testId="cantine_rapide_rationnaires"
        />
        <div className={css.actions}>
          <AnswerButton label="Ouvrir la Cantine" answer={otherDay} />
          <TextButton look="filled" label="Enregistrer" unavailable={problem} onTap={save} />
        </div>
      </div>
    </Sheet>
  );
}
