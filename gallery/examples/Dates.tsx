import { useState } from 'react';
import { DateField } from '../../src/ui/dates/DateField';
import { pickDateRange, type DayRange } from '../../src/ui/dates/pickers';
import { PeriodNavigator } from '../../src/ui/dates/PeriodNavigator';
import { TimeField } from '../../src/ui/dates/TimeField';
import { SelectorField } from '../../src/ui/fields/SelectorField';
import { useRoute } from '../../src/ui/navigator';

const year = { first: '2026-09-01', last: '2027-08-31', today: '2026-10-05' };

export default function Examples() {
  const { navigator } = useRoute();
  const [day, setDay] = useState<string>();
  const [time, setTime] = useState<string>();
  const [range, setRange] = useState<DayRange>({ first: '2026-10-05', last: '2026-10-09' });
  const question = { ...year, initial: range, help: 'Dates de la colonne 1', confirm: 'Valider' };
  return (
    <>
      <DateField label="Date de la visite" {...year} initial={year.today} value={day} onChange={setDay} />
      <TimeField label="Début" value={time} onChange={setTime} />
      <PeriodNavigator
        title="Semaine du 05/10/26"
        subtitle="Semaine scolaire 4"
        labels={['Semaine précédente', 'Semaine suivante']}
        onPrevious={false}
        onNext={() => undefined}
      />
      <SelectorField
        label="Dates"
        value={`${range.first} – ${range.last}`}
        onTap={async () => setRange((await pickDateRange(navigator, question)) ?? range)}
      />
    </>
  );
}
