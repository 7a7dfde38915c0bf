/*
 * Form for the observation of one pupil, new or corrected. Its values start from the corrected
 * record or from the state of the home, and are held by `useBegunForm` with a `BegunWork` keyed to
 * the subject. Saving builds the observation and passes it to `keepObservations`, then closes with
 * a text and the function that takes it back. A refusal or a failure leaves the dialog open and
 * shows its message.
 */
import { useBegunForm } from '../../../ui/useBegunForm';
import { BegunWork } from '../../../data/begunWork';
import { NotebookPen, Save } from 'lucide';
import { useState } from 'react';
import { networkErrorMessage } from '../../../core/failureMessages';
import { textLengths } from '../../../core/textLengths';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { FormDialogFrame } from '../../../ui/dialogs/FormDialogFrame';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { KindergartenHome } from '../home/KindergartenHome';
import { disciplineLabel } from '../programme/disciplines';
import type { LessonSummary } from '../programme/programme';
import { textIn } from '../recordTexts';
import { keepObservations } from './keepObservations';
import { LessonFields } from './LessonFields';
import { DayField } from '../home/DayField';
import { appreciationOptions, noLesson, observationRefusal } from './observation';
import type { Appreciation } from './observation';
import css from './observations.module.css';

/**
 * The answer after a successful save. `takeBack` writes a further correction: the former data
 * where an observation was corrected, otherwise the same data as « non_observe ».
 */
export interface KeptObservation {
  readonly text: string;
  readonly takeBack: () => Promise<void>;
}

interface ObservationDialogProps {
  home: KindergartenHome;
  /**
   * The caller picks them by the discipline of the corrected record, which is also the one saved.
   */
  lessons: readonly LessonSummary[];
  /** The observation to correct. */
  corrected?: StoredRecord | undefined;
}

/** Observes one pupil, or corrects an observation; once it is stored, answers what takes it back. */
export function ObservationDialog({ home, lessons, corrected }: ObservationDialogProps) {
  const { close } = useRoute();
  const { section, pupils, pupilId, discipline: chosenDiscipline, current } = home.state.value;
  // Empty when nothing is corrected, so that each `||` below falls back to the default of a new
  // observation.
  const old = (name: string) => (corrected ? textIn(corrected, name) : '');
  // A correction stays in the discipline of its record, whatever is chosen in the home now.
  const discipline = old('discipline') || chosenDiscipline;
  const app = home.app;
  // a correction and the pupil that is shown have each their own: closing one gives up no other
  const subject = corrected?.id ?? [current?.record.classroom_id, discipline, pupilId].join('_');
  // The initialiser runs once, so the first subject stays the key even if the state of the home
  // changes while the dialog is open. With no pupil chosen the subject ends in an underscore, as
  // `join` writes undefined as empty text.
  const [begun] = useState(() => new BegunWork(app.platform, `observation_commencee_${subject}`));
  // A former `contexte` that is the title of no given lesson leaves `lesson` undefined here;
  // `save` puts the old text back, so that correcting something else does not lose it.
  const [entry, setEntry, unsaved] = useBegunForm(begun, {
    pupil: corrected?.student_id ?? pupilId,
    lesson: lessons.find(({ title }) => title === old('contexte'))?.title,
    criterion: old('critere'),
    appreciation: (old('appreciation') || 'en_cours') as Appreciation,
    date: old('date') || home.today,
    fact: old('fait_observe'),
    help: old('aide'),
  });
  const [problem, setProblem] = useState<string>();
  const change = (changes: Partial<typeof entry>) => {
    // Spread before the changes, so that a date picked as the very first change wins over today.
    // For a correction, or once something is unsaved, it is false and adds nothing.
    const begins = !unsaved && !corrected && { date: home.today }; // it may have lain open, empty, overnight
    setEntry((typed) => ({ ...typed, ...begins, ...changes }));
  };

  const save = async () => {
    // Narrows the pupil to a string for `keepObservations`.
    if (!entry.pupil) return;
    // Texts are trimmed before they are validated. The context is the lesson chosen, else the one
    // of the corrected record, else `noLesson`, because an empty one would be refused.
    const observation = {
      niveau: section,
      discipline,
      date: entry.date,
      critere: entry.criterion.trim(),
      fait_observe: entry.fact.trim(),
      contexte: entry.lesson ?? (old('contexte') || noLesson),
      aide: entry.help.trim(),
      appreciation: entry.appreciation,
    };
    // Validation runs inside `keepObservations` before it writes, so a refused observation and a
    // failed write both end in the catch.
    try {
      const takeBack = await keepObservations(home, [{ pupilId: entry.pupil, observation, corrected }]);
      // `visibleObservations` hides « non_observe » only on a correction. A first observation with
      // that appreciation stays in the list, hence the ordinary text for it.
      const isWithdrawn = corrected && observation.appreciation === 'non_observe';
      close({
        takeBack,
        text: isWithdrawn ? 'Observation retirée du suivi et des bilans.' : 'Observation enregistrée.',
      });
    } catch (failure) {
      // Short texts it knows, such as « Date invalide », become sentences for the teacher; other
      // messages come through unchanged.
      setProblem(observationRefusal(networkErrorMessage(failure)));
    }
  };

  // A missing pupil is reported before a missing criterion. The pupil of a correction is locked,
  // so an observation of the wrong child is withdrawn with « Non observé » and entered anew.
  return (
    <FormDialogFrame
      icon={NotebookPen}
      title={corrected ? "Corriger l'observation" : 'Observer un élève'}
      subtitle={`${section} · ${disciplineLabel(discipline)}`}
      confirm={{ icon: Save, label: 'Enregistrer', onTap: save }}
      unsaved={unsaved}
      unavailable={
        (!entry.pupil && "Choisissez l'élève.") || (!entry.criterion.trim() && 'Écrivez ce que vous observez.')
      }
      testId="observation_eleve"
    >
      <div className={css.fields}>
        <Select
          label="Élève"
          options={pupils.map(({ id, name }) => ({ value: id, label: name }))}
          value={entry.pupil}
          onChange={(pupil) => change({ pupil })}
          disabled={corrected !== undefined}
          testId="eleve_observe"
        />
        <LessonFields
          lessons={lessons}
          lesson={entry.lesson}
          criterion={entry.criterion}
          onChange={change}
          lines={2}
          testId="critere_eleve"
        />
        <Select
          label="Appréciation"
          options={appreciationOptions}
          value={entry.appreciation}
          onChange={(appreciation) => change({ appreciation })}
          testId="appreciation_eleve"
        />
        {corrected && (
          <p className="body-text">
            {frenchSpaces(
              "« Non observé » retire l'observation du suivi et des bilans : pour une erreur d'élève, par exemple.",
            )}
          </p>
        )}
        <DayField isPast today={home.today} value={entry.date} onChange={(date) => change({ date })} />
        <TextField
          label="Ce que l'élève a fait (facultatif)"
          labelAbove
          capitals="sentences"
          lines={2}
          longest={textLengths.fait_observe}
          value={entry.fact}
          onChange={(fact) => change({ fact })}
        />
        <TextField
          label="Aide apportée (facultatif)"
          longest={textLengths.aide}
          capitals="sentences"
          value={entry.help}
          onChange={(help) => change({ help })}
        />
        <ErrorLine message={problem} />
      </div>
    </FormDialogFrame>
  );
}
