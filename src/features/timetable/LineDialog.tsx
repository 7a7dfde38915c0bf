/*
 * Edits one timetable line in a form and closes with the finished line as the answer. What is
 * typed lives as text in a `LineEntry`, apart from the line itself, and goes through `changeEntry`
 * at each change. Only `save` turns it into a line, by way of `lineOf`, which gives back either
 * the line or the message to show. The separator switch decides which fields are drawn, but all of
 * them belong to the same entry.
 */
import { Check, Clock, PencilLine, Plus } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { BegunWork } from '../../data/begunWork';
import { SwitchRow } from '../../ui/choices/SwitchRow';
import { pickTime } from '../../ui/dates/pickers';
import { FormDialogFrame } from '../../ui/dialogs/FormDialogFrame';
import { TextField } from '../../ui/fields/TextField';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { ErrorLine } from '../../ui/texts/ErrorLine';
import { useBegunForm } from '../../ui/useBegunForm';
import css from './LineDialog.module.css';
import { normaliseClockText } from './clockTexts';
import { changeEntry, entryOf, lineOf, timeOfDay, type LineEntry } from './lineEntry';
import type { TimetableLine } from './timetable';

/** Adds a line or corrects one; answers the new `TimetableLine`. */
export function LineDialog({ line }: { line?: TimetableLine }) {
  const { close } = useRoute();
  const { platform } = useApp();
  // Made in the initialiser so that one object serves the whole life of the dialog. The name is
  // the same whether a line is added or corrected.
  const [begun] = useState(() => new BegunWork(platform, 'ligne_emploi_du_temps_commencee'));
  const [entry, setEntry, unsaved] = useBegunForm(begun, entryOf(line));
  const [problem, setProblem] = useState<string>();
  // Works on the latest entry rather than on the one of this render, so two changes made before
  // the next render both count.
  const change = (changed: Partial<LineEntry>) => setEntry((typed) => changeEntry(typed, changed));
  const save = () => {
    const typed = lineOf(entry, line);
    // A string is a problem: the dialog stays open with what was typed and shows it. Anything else
    // is the line, and goes to whoever opened the dialog.
    if (typeof typed === 'string') setProblem(typed);
    else close(typed);
  };
  return (
    <FormDialogFrame
      icon={line ? PencilLine : Plus}
      title={line ? 'Modifier la ligne' : 'Ajouter une ligne'}
      subtitle="Complétez les informations de l'activité."
      confirm={{ icon: Check, label: 'Enregistrer', onTap: save }}
      unsaved={unsaved}
    >
      <div className={css.fields}>
        <SwitchRow
          label="Séparateur"
          subtitle="Pour une pause ou une récréation"
          checked={entry.isSeparator}
          onChange={(isSeparator) => {
            // The message may speak of a field that the switch is about to hide, so it goes away
            // with the change of kind.
            change({ isSeparator });
            setProblem(undefined);
          }}
        />
        {entry.isSeparator ? (
          <TextField
            label="Libellé"
            hint="Ex. Récréation, Après-midi"
            capitals="sentences"
            value={entry.label}
            onChange={(label) => change({ label })}
            onSubmit={save}
          />
        ) : (
          <>
            <div className={css.times}>
              <TimeEntry label="Heure de début" value={entry.start} onChange={(start) => change({ start })} />
              <TimeEntry label="Heure de fin" value={entry.end} onChange={(end) => change({ end })} />
            </div>
            <TextField
              label="Activité"
              hint="Nom de l'activité"
              capitals="sentences"
              value={entry.activity}
              onChange={(activity) => change({ activity })}
              leadsOn
            />
            <TextField
              label="Durée"
              hint="Durée en minutes"
              keyboard="numeric"
              suffix={<span className="body-text">min</span>}
              value={entry.duration}
              onChange={(duration) => change({ duration })}
              onSubmit={save}
            />
          </>
        )}
        <ErrorLine message={problem} />
      </div>
    </FormDialogFrame>
  );
}

/**
 * `value` is the text as typed, which need not be a readable time.
 */
interface TimeEntryProps {
  label: string;
  value: string;
  onChange: (time: string) => void;
}

/** A time that is typed, or chosen on a clock. */
function TimeEntry({ label, value, onChange }: TimeEntryProps) {
  const { navigator } = useRoute();
  // The clock starts at the time already typed, put into its normal form first. Where the text
  // cannot be read as a time, as while the field is still empty, it starts at 08:00.
  const choose = async () => {
    const initial = timeOfDay(value) === undefined ? '08:00' : normaliseClockText(value);
    const time = await pickTime(navigator, { initial, help: label });
    // Without a time from the clock the typed text stays as it was.
    if (time) onChange(time);
  };
  return (
    <TextField
      label={label}
      hint="HH:mm"
      value={value}
      onChange={onChange}
      leadsOn
      suffix={
        <span className={css.clock}>
          <IconButton icon={Clock} size={20} label="Choisir l'heure" onTap={choose} />
        </span>
      }
    />
  );
}
