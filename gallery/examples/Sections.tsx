import { BookOpen, CalendarDays } from 'lucide';
import { useState } from 'react';
import { LabelledPicker } from '../../src/ui/fields/LabelledPicker';
import { SelectorField } from '../../src/ui/fields/SelectorField';

const weeks = Array.from({ length: 32 }, (_, index) => ({ value: index + 1, label: `Semaine ${index + 1}` }));

export default function Examples() {
  const [week, setWeek] = useState<number>();
  return (
    <>
      <LabelledPicker icon={CalendarDays} title="Semaine" options={weeks} current={week} onChange={setWeek} />
      <LabelledPicker warm icon={BookOpen} title="Leçon" options={weeks} current={4} onChange={setWeek} />
      <SelectorField label="Dates" value="Du 05/10/26 au 09/10/26" onTap={() => {}} />
      <SelectorField label="Dates" value="" onTap={() => {}} />
    </>
  );
}
