/*
 * Shows the date, time and range fields around a period navigator. The fields hold their values in
 * local state; the time and range ones open a picker through the navigator and wait for its
 * answer. A picker that resolves to null or undefined leaves the previous value in place.
 */
import { CalendarDays, Clock } from 'lucide';
import { useState } from 'react';
import { DateField } from '../../src/ui/dates/DateField';
import { pickDateRange, pickTime, type DayRange } from '../../src/ui/dates/pickers';
import { PeriodNavigator } from '../../src/ui/dates/PeriodNavigator';
import { PickerField } from '../../src/ui/dates/PickerField';
import { useRoute } from '../../src/ui/navigator';

/**
 * Dates are year-month-day strings. The object is spread into both the date field and the range
 * question, so they share the same bounds and the same today.
 */
const year = { first: '2026-09-01', last: '2027-08-31', today: '2026-10-05' };

export default function Examples() {
  const { navigator } = useRoute();
  const [day, setDay] = useState<string>();
  // Undefined until a time is picked, so the first picker opens at 08:00 and later ones at the
  // last chosen time.
  const [time, setTime] = useState<string>();
  const [range, setRange] = useState<DayRange>({ first: '2026-10-05', last: '2026-10-09' });
  // Rebuilt on each render so that the picker opens on the range currently shown, not on the first
  // one.
  const question = { ...year, initial: range, help: 'Dates de la colonne 1', confirm: 'Valider' };
  return (
    <>
      <DateField label="Date de la visite" {...year} initial={year.today} value={day} onChange={setDay} />
      <PickerField
        icon={Clock}
        label="Début"
        hint="Choisir une heure"
        text={time}
        onTap={async () => setTime((await pickTime(navigator, { initial: time ?? '08:00', help: 'Début' })) ?? time)}
      />
      <PeriodNavigator
        title="Semaine du 05/10/26"
        subtitle="Semaine scolaire 4"
        labels={['Semaine précédente', 'Semaine suivante']}
        onPrevious={false}
        onNext={() => undefined}
      />
      <PickerField
        icon={CalendarDays}
        label="Dates"
        hint="Choisir des dates"
        text={`${range.first} – ${range.last}`}
        onTap={async () => setRange((await pickDateRange(navigator, question)) ?? range)}
      />
    </>
  );
}
