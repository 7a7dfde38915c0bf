/*
 * Lets the teacher change classes by passing the choice to the `activeClass` service. The
 * selection itself is not kept here: it follows `current`, which the parent gives. The one local
 * state tells whether earlier years are unfolded, and nothing here folds them again. The list is
 * sorted, filtered and labelled on each render, then handed to one of two controls with the same
 * props.
 */
import { History } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { SegmentedChoice } from '../../ui/choices/SegmentedChoice';
import { useNotifier } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import { activeClass, classChoices, classesInUse, type ClassEntry } from '../schools';

interface ClassSwitcherProps {
  entries: readonly ClassEntry[];
  current: ClassEntry;
}

/** Chooses the class that the teacher works with, out of this year's; those of earlier years follow when asked for. */
export function ClassSwitcher({ entries, current }: ClassSwitcherProps) {
  const app = useApp();
  const enlarged = useNotifier(app.appearance.textEnlarged);
  const [withEarlier, setWithEarlier] = useState(false);
  const newestFirst = entries.toSorted((one, other) => other.schoolYear.localeCompare(one.schoolYear));
  const inUse = classesInUse(entries, app.platform.clock.today());
  const isEarlier = (entry: ClassEntry) => !inUse.includes(entry);
  // The current class stays listed even when it is of an earlier year; otherwise the control would
  // hold a value that matches none of its options.
  const shown = newestFirst.filter((entry) => withEarlier || entry === current || !isEarlier(entry));
  const severalSchools = new Set(shown.map(({ schoolId }) => schoolId)).size > 1;
  // The index ties a choice to its entry, so `classChoices` has to keep the order and number of
  // `shown`.
  const options = classChoices(shown, severalSchools).map(({ value, label }, index) => {
    const { schoolYear } = shown[index]!;
    return {
      value,
      label: isEarlier(shown[index]!) && !label.endsWith(schoolYear) ? `${label} · ${schoolYear}` : label,
    };
  });
  const given = {
    label: 'Classe',
    options,
    value: current.record.classroom_id,
    onChange: (classId: string) => {
      const chosen = entries.find(({ record }) => record.classroom_id === classId);
      if (chosen && chosen !== current) void app.service(activeClass).rememberLastClass(chosen);
    },
  };
  // A fourth class, enlarged text, an earlier year or an entry with `contents` is each enough to
  // switch to the chips.
  const hasRoom = shown.length <= 3 && !enlarged && shown.every((entry) => !isEarlier(entry) && !entry.contents);
  return (
    <>
      {shown.length > 1 && (hasRoom ? <SegmentedChoice height={42} {...given} /> : <ChoiceChips {...given} />)}
      {shown.length < entries.length && (
        <div>
          <TextButton
            icon={History}
            label="Classes des années précédentes"
            onTap={() => setWithEarlier(true)}
            testId="classes_anterieures"
          />
        </div>
      )}
    </>
  );
}
