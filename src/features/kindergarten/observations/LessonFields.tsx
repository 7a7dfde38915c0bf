/*
 * Renders the choice of a lesson, the criteria it proposes and the free text of the criterion as
 * one controlled group. It holds no state: each control reports a partial change through
 * `onChange`, and the caller merges it and passes the new values back.
 */
import { textLengths } from '../../../core/textLengths';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { LessonSummary } from '../programme/programme';

interface LessonFieldsProps {
  lessons: readonly LessonSummary[];
  /** The title of the lesson chosen. */
  lesson: string | undefined;
  criterion: string;
  onChange: (changes: { lesson?: string; criterion?: string }) => void;
  lines: number;
  testId?: string;
}

/** What is observed: the teacher's own words, or what the lesson proposes. */
export function LessonFields({ lessons, lesson, criterion, onChange, lines, testId }: LessonFieldsProps) {
  // Lessons are matched by title, so of two that share one the first counts. An unknown title
  // gives an empty list, and the chips are left out.
  const skills = lessons.find(({ title }) => title === lesson)?.skills ?? [];
  // Compared word for word and untrimmed: a space added to a proposed criterion already makes it
  // the teacher's own.
  const isOwn = criterion.trim() !== '' && !lessons.some((other) => other.skills.includes(criterion));
  const choose = (title: string) => {
    const first = lessons.find((other) => other.title === title)?.skills[0];
    // The first skill of the lesson replaces an empty or proposed criterion, not the teacher's own
    // words. Spreading false or undefined adds no key, so the caller's merge then leaves the
    // criterion alone.
    onChange({ lesson: title, ...(first !== undefined && !isOwn && { criterion: first }) });
  };
  return (
    <>
      <Select
        label="Leçon"
        hint="Aucune"
        options={lessons.map(({ title }) => ({ value: title, label: title }))}
        value={lesson}
        onChange={choose}
        testId="lecon_observee"
      />
      {skills.length > 0 && (
        <ChoiceChips
          compact
          label="Critères proposés"
          options={skills.map((skill) => ({ value: skill, label: frenchSpaces(skill) }))}
          value={criterion}
          onChange={(skill) => onChange({ criterion: skill })}
        />
      )}
      <TextField
        label="Ce que l'on observe (critère)"
        required
        labelAbove
        capitals="sentences"
        lines={lines}
        longest={textLengths.critere}
        value={criterion}
        onChange={(text) => onChange({ criterion: text })}
        {...(testId && { testId })}
      />
    </>
  );
}
