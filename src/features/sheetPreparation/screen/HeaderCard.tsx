/*
 * Shows the four header fields and sends each change back to the form. The card keeps no state: it
 * reads the header from the form's state, and a change hands the form a whole new header in which
 * one field was rewritten by written and the others are copied as they were.
 */
import { useApp } from '../../../app';
import { plannedDays } from '../../../core/schoolYears';
import { StepCard } from '../../../ui/cards/StepCard';
import { DateField } from '../../../ui/dates/DateField';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { sheetTypeOf } from '../choices/sheetChoices';
import { written } from '../form/headerFields';
import type { SheetGeneratorForm, SheetFormState } from '../form/SheetGeneratorForm';
import css from './HeaderCard.module.css';

/**
 * Counts from one step upwards, as texts for the select fields: range(24, 5) gives '5', '10' and
 * so on to '120'.
 */
const range = (count: number, step = 1) => Array.from({ length: count }, (_, index) => String((index + 1) * step));
const weeks = range(36).map((value) => ({ value, label: `Semaine ${value}` }));

/** What stands above the sheet. The session proposes a duration and a number. */
export function HeaderCard({ form, state }: { form: SheetGeneratorForm; state: SheetFormState }) {
  const { clock } = useApp().platform;
  // loading and sessions settle the number on the card: 5 while a session step is there or being
  // looked up, otherwise 4, so the steps have no gap.
  const { header, sessions, loading } = state;
  const { minutes, week, date, sheetNumber } = header;
  const today = clock.today();
  // A duration outside the steps of five must still be selectable: '52' is added and lands between
  // '50' and '55', while '55' is already there and the Set keeps it once. The comparison is by
  // number, since as texts '100' would come before '15'.
  const durations = [...new Set([...range(24, 5), ...(minutes.text ? [minutes.text] : [])])].toSorted(
    (one, other) => Number(one) - Number(other),
  );
  // The note goes away once the teacher has written a duration. The check for an empty text is
  // needed because an empty duration could equal an empty proposal.
  const proposed = !minutes.own && minutes.text !== '' && minutes.text === minutes.proposed;
  return (
    <StepCard
      step={loading === 'sessions' || sessions.length > 0 ? 5 : 4}
      title="En-tête de la fiche"
      subtitle="Tous les champs sont obligatoires"
    >
      <div className={css.fields}>
        <Select
          label="Durée"
          required
          value={minutes.text || undefined}
          options={durations.map((value) => ({ value, label: `${value} min` }))}
          onChange={(text) => form.changeHeader({ ...header, minutes: written(text, minutes) })}
        />
        <Select
          label="Semaine"
          required
          value={week.text || undefined}
          options={weeks}
          onChange={(chosen) => form.changeHeader({ ...header, week: written(chosen, week) })}
        />
        {proposed && (
          <p className={css.proposal}>
            Durée proposée d'après l'emploi du temps. Vous pouvez la garder ou en choisir une autre.
          </p>
        )}
        <DateField
          label="Date"
          required
          hint="jj/mm/aa"
          value={date.text || undefined}
          {...plannedDays(today, date.text || today)}
          initial={today}
          today={today}
          onChange={(day) => form.changeHeader({ ...header, date: written(day, date) })}
        />
        <TextField
          label="N° de fiche"
          required={!sheetTypeOf(state.choices)}
          hint="N°"
          keyboard="numeric"
          value={sheetNumber.text}
          onChange={(text) =>
            form.changeHeader({ ...header, sheetNumber: written(text.replace(/\D/g, ''), sheetNumber) })
          }
        />
      </div>
    </StepCard>
  );
}
