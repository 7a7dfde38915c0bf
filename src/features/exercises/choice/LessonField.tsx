/*
 * Shows the chosen lesson as a field and opens a long list to change it. Lessons are known by
 * title alone, both as value and as answer, so titles must be distinct in the list; the cascade
 * sees to that by keeping the first lesson of each title.
 */
import { BookOpen } from 'lucide';
import { useApp } from '../../../app';
import { PickerField } from '../../../ui/dates/PickerField';
import { LongChoiceSheet } from '../../../ui/dialogs/LongChoiceSheet';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useWeekToPlan } from '../../calendar';
import { lessonOfWeek, type LessonChoice } from '../../sheetPreparation';

interface LessonFieldProps {
  lessons: readonly LessonChoice[];
  /** Its title. */
  value: string | undefined;
  onChange: (title: string) => void;
}

/** One lesson out of the year's, whose list opens at this week. */
export function LessonField({ lessons, value, onChange }: LessonFieldProps) {
  const { navigator } = useApp();
  const week = useWeekToPlan();
  const choose = async () => {
    // May be undefined, for instance with an empty list, hence the optional access below.
    const current = lessons[lessonOfWeek(lessons, week)];
    const options = lessons.map(({ title, week: ofLesson }) => ({
      value: title,
      label: title,
      ...(ofLesson && { description: `Semaine ${ofLesson}` }),
    }));
    // Opens at the lesson already chosen, and only without one at the lesson of the week.
    const title = await navigator.show<string>(
      <LongChoiceSheet title="Leçon" options={options} current={value} opensAt={value ?? current?.title} />,
    );
    // Closing the sheet answers undefined and keeps the former lesson.
    if (title !== undefined) onChange(title);
  };
  return (
    <PickerField
      icon={BookOpen}
      label="Leçon"
      hint="Choisir"
      text={value && frenchSpaces(value)}
      onTap={choose}
      testId="lecon_exercices"
    />
  );
}
