/*
 * Asks for a total, or for a new subject with its total, in a dialog that answers through `close`.
 * What is typed stays text until it is confirmed; then a function of `./editing` checks it, and
 * the dialog either closes with the value or stays open with an error, which the next change of a
 * field clears. The answer goes to the caller, which puts it into its own state.
 */
import { withDe } from '../../../core/frenchWords';
import { useState } from 'react';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import css from './dialogs.module.css';
import { checkNewSubject, maxNameLength, proposalsFor, readTotal, totalError, type SubjectTotal } from './editing';

/** Answers the new total. */
export function TotalDialog({ subject, total }: SubjectTotal) {
  const { close } = useRoute();
  // Held as text, so that half-typed input such as `12,` can stand until it is confirmed.
  const [typed, setTyped] = useState(frenchNumber(total));
  const [error, setError] = useState<string>();
  const confirm = () => {
    // Undefined stands for text that is no total, such as `0` or `1e2`; `12,75` closes the dialog
    // with 12.75.
    const value = readTotal(typed);
    if (value === undefined) setError(totalError);
    else close(value);
  };
  return (
    <Dialog
      title={`Total ${withDe(subjectDisplayName(subject))}`}
      actions={<DialogButtons label="Valider" onTap={confirm} />}
    >
      <TextField
        label="Noté sur"
        keyboard="decimal"
        takesFocus
        value={typed}
        onChange={(text) => {
          setTyped(text);
          setError(undefined);
        }}
        onSubmit={confirm}
        error={error}
        testId="champ_bareme"
      />
    </Dialog>
  );
}

/**
 * React calls this ref when the paragraph is mounted, and with null when it goes. The paragraph
 * has the error as its key, so another error mounts a new one, which is scrolled to; without the
 * key this unchanging function would not run again. An empty paragraph is passed over, or the
 * dialog could scroll on opening.
 */
const intoView = (element: HTMLElement | null): void => {
  if (element?.textContent) element.scrollIntoView({ block: 'nearest' });
};

interface NewSubjectDialogProps {
  readonly list: readonly SubjectTotal[];
  /** The subjects in which the class has marks, also those that were taken out. */
  readonly marked: readonly string[];
  /**
   * Fills the field for the total at the start; the teacher can type over it.
   */
  readonly usualTotal: number;
}

/** Answers the new `SubjectTotal`. */
export function NewSubjectDialog({ list, marked, usualTotal }: NewSubjectDialogProps) {
  const { close } = useRoute();
  // At most one of `chosen` and `name` is filled: a tap on a proposal empties the name, and typing
  // a name drops the proposal.
  const [chosen, setChosen] = useState<string>();
  const [name, setName] = useState('');
  const [total, setTotal] = useState(String(usualTotal));
  const [error, setError] = useState<string>();
  const proposals = proposalsFor(list, marked);
  const add = () => {
    // `marked` lets a subject come back under the name its marks have: `éducation  musicale` is
    // added as `Education musicale` if that is among them.
    const checked = checkNewSubject(list, chosen ?? name, total, marked);
    if ('error' in checked) setError(checked.error);
    else close(checked.added);
  };
  return (
    <Dialog title="Ajouter une matière" actions={<DialogButtons label="Ajouter" onTap={add} />}>
      <div className={css.fields}>
        {proposals.length > 0 && (
          <ChoiceChips
            compact
            label="Matières proposées"
            options={proposals.map((value) => ({
              value,
              label: subjectDisplayName(value),
              testId: `proposee_${value}`,
            }))}
            value={chosen}
            onChange={(value) => {
              setChosen(value);
              setName('');
              setError(undefined);
            }}
          />
        )}
        <TextField
          label="Ou une autre matière"
          capitals="sentences"
          maxLength={maxNameLength}
          value={name}
          onChange={(text) => {
            setName(text);
            setChosen(undefined);
            setError(undefined);
          }}
          testId="champ_autre_matiere"
        />
        <TextField
          label="Notée sur"
          keyboard="decimal"
          value={total}
          onChange={(text) => {
            setTotal(text);
            setError(undefined);
          }}
          onSubmit={add}
          testId="champ_bareme_ajout"
        />
        {/* The keyboard leaves little of the dialog in sight. */}
        <p key={error} ref={intoView} className={css.error} role="alert">
          {error}
        </p>
      </div>
    </Dialog>
  );
}
