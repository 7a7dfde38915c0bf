import { useApp } from '../../app';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { SegmentedChoice } from '../../ui/choices/SegmentedChoice';
import { useNotifier } from '../../ui/navigator';
import { activeClass, classChoices, type ClassEntry } from '../schools';

interface ClassSwitcherProps {
  entries: readonly ClassEntry[];
  current: ClassEntry;
}

/** Chooses the class that the teacher works with. */
export function ClassSwitcher({ entries, current }: ClassSwitcherProps) {
  const app = useApp();
  const enlarged = useNotifier(app.appearance.textEnlarged);
  const severalSchools = new Set(entries.map(({ schoolId }) => schoolId)).size > 1;
  const given = {
    label: 'Classe',
    options: classChoices(entries, severalSchools),
    value: current.record.classroom_id,
    onChange: (classId: string) => {
      const chosen = entries.find(({ record }) => record.classroom_id === classId);
      if (chosen && chosen !== current) void app.service(activeClass).rememberLastClass(chosen);
    },
  };
  return entries.length <= 3 && !enlarged ? <SegmentedChoice height={42} {...given} /> : <ChoiceChips {...given} />;
}
