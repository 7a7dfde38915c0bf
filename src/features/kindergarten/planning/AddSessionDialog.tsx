/*
 * Dialog that asks for a session to add to the planning, its day and an optional remark. The three
 * are kept in local state and handed to the frame as its answer; nothing is stored here.
 */
import { CalendarPlus } from 'lucide';
import { useState } from 'react';
import type { Day } from '../../../core/clock';
import { textLengths } from '../../../core/textLengths';
import { FormDialogFrame } from '../../../ui/dialogs/FormDialogFrame';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { DayField } from '../home/DayField';
import type { Lesson, NamedSession } from '../programme/programme';
import { sourceTitle } from '../programme/sourceText';
import type { AddedSession } from './editPlanning';
import css from './planning.module.css';

/**
 * Lesson and session are picked together as one value, since a single list offers the sessions of
 * all the lessons.
 */
type Choice = Pick<AddedSession, 'lesson' | 'session'>;

interface AddSessionDialogProps {
  subtitle: string;
  /**
   * Each lesson with its sessions; a lesson whose list is empty adds no option.
   */
  lessons: readonly (readonly [lesson: Lesson, sessions: readonly NamedSession[]])[];
  today: Day;
  day: Day;
}

/** Answers the `AddedSession`. */
export function AddSessionDialog({ subtitle, lessons, today, day }: AddSessionDialogProps) {
  // While it is undefined, the answer has neither lesson nor session, which is why the frame is
  // given a reason to be unavailable.
  const [choice, setChoice] = useState<Choice>();
  const [date, setDate] = useState(day);
  const [remark, setRemark] = useState('');
  // Built once, so the value objects keep their identity between renders and the choice remains
  // one of the options. Lessons that change later do not reach a dialog already open.
  const [options] = useState(() =>
    lessons.flatMap(([lesson, sessions]) =>
      sessions.map((session) => ({
        value: { lesson, session },
        label: frenchSpaces(`${sourceTitle(lesson.titre_source)} · ${sourceTitle(session.libelle_source)}`),
      })),
    ),
  );
  return (
    <FormDialogFrame
      icon={CalendarPlus}
      title="Ajouter une séance"
      subtitle={subtitle}
      unavailable={!choice && 'Choisissez la séance.'}
      answer={{ ...choice, date, remark }}
      testId="ajout_seance"
    >
      <div className={css.fields}>
        <Select
          required
          label="Séance"
          options={options}
          value={choice}
          onChange={setChoice}
          testId="seance_a_ajouter"
        />
        <DayField today={today} value={date} onChange={setDate} />
        <TextField
          label="Remarque (facultatif)"
          capitals="sentences"
          lines={2}
          longest={textLengths.remark}
          value={remark}
          onChange={setRemark}
        />
      </div>
    </FormDialogFrame>
  );
}
