/*
 * Edits one line of a session plan, existing or new. The presence of groups is what makes the line
 * a new one: it adds the group choice, makes the activity compulsory and puts the group into the
 * answer. Typed values live in a begun form until they are saved, and pass the checks before the
 * sheet closes. The action buttons answer at once with their own value, without those checks and
 * without the typed text.
 */
import { useBegunForm } from '../../../ui/useBegunForm';
import { BegunWork } from '../../../data/begunWork';
import { useState } from 'react';
import { useApp } from '../../../app';
import { typedNumber } from '../../../core/numbers';
import { textLengths } from '../../../core/textLengths';
import { AnswerButton } from '../../../ui/AnswerButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import type { Option } from '../../../ui/choices/ChoiceGroup';
import { DialogButtons } from '../../../ui/DialogButtons';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import form from '../module/form.module.css';
import type { AddedLine } from '../sessions/planEdits';
import { type RowAction, type TypedLine } from './planChanges';
import css from './PlanRowEditor.module.css';

interface PlanRowEditorProps {
  /** Names the session and its line: what was begun for one is not proposed for another. */
  line: string;
  title: string;
  notice?: string | undefined;
  /**
   * Gives the starting values of the form, for a new line too; work begun earlier on the same line
   * may take their place.
   */
  initial: TypedLine;
  /** What else can be done with the line. */
  actions?: readonly { readonly value: RowAction; readonly label: string }[];
  /** Of a new line: whom it may be for. */
  groups?: readonly Option<string>[];
}
/**
 * Sets the order of the text fields on the sheet. The first member of each pair is also the key in
 * the typed values and part of the test identifier. The duration is kept apart because it is a
 * number with a check of its own.
 */
const fields = [
  ['objectif', 'Objectif'],
  ['activites', 'Activités'],
  ['materiel', 'Matériel'],
  ['organisation', 'Organisation'],
] as const;

/** Answers what was typed, or what is to be done with the line instead. */
export function PlanRowEditor({ line: edited, title, notice, initial, actions = [], groups }: PlanRowEditorProps) {
  const { platform } = useApp();
  const { close, showTimedMessage } = useRoute();
  const [begun] = useState(() => new BegunWork(platform, `ligne_plan_commencee_${edited}`));
  // The duration is held as text while it is typed, so the field can be empty for a moment. The
  // group starts at 'commun' and is used only for a new line.
  const [typed, setTyped, unsaved] = useBegunForm(begun, {
    ...{ ...initial, duree: String(initial.duree), group: 'commun' },
  });
  const save = () => {
    // Text that gives no whole number becomes 0, which the range check below refuses: an empty
    // field leads to the same message as a typed 0.
    const duree = typedNumber(typed.duree, { whole: true }) ?? 0;
    const { objectif, activites, organisation, materiel } = typed;
    const line: TypedLine = {
      objectif: objectif.trim(),
      activites: activites.trim(),
      organisation: organisation.trim(),
      materiel: materiel.trim(),
      duree,
    };
    // The first rule that fails shows its message and leaves the sheet open with what was typed.
    // Both limits are allowed: 1 and 180 pass, 0 and 181 don't. An existing line may be saved
    // without an activity, since that rule looks at groups first.
    if (duree < 1 || duree > 180) showTimedMessage('Indiquez une durée entre 1 et 180 minutes.');
    else if (groups && !line.activites) showTimedMessage("Indiquez au moins l'activité.");
    else close(groups ? ({ groupe_id: typed.group, ...line } satisfies AddedLine) : line);
  };
  return (
    <Sheet unsaved={unsaved} title={title}>
      <div className={form.fields}>
        {notice && <NoticeCard tone="neutre" message={notice} />}
        {groups && (
          <Select
            label="Groupe"
            options={groups}
            value={typed.group}
            onChange={(group) => setTyped({ ...typed, group })}
          />
        )}
        {fields.map(([member, label]) => (
          <TextField
            key={member}
            label={label}
            longest={textLengths.page}
            lines={member === 'objectif' || member === 'activites' ? 3 : 2}
            capitals="sentences"
            value={typed[member]}
            onChange={(text) => setTyped({ ...typed, [member]: text })}
            testId={`plan_champ_${member}`}
          />
        ))}
        <TextField
          label="Durée (minutes)"
          keyboard="numeric"
          value={typed.duree}
          onChange={(duree) => setTyped({ ...typed, duree })}
          onSubmit={save}
          testId="plan_champ_duree"
        />
        <div className={css.buttons}>
          {actions.map(({ value, label }) => (
            <AnswerButton key={value} label={label} answer={value} testId={`plan_action_${value}`} />
          ))}
          <DialogButtons label="Enregistrer" onTap={save} testId="plan_action_enregistrer" />
        </div>
      </div>
    </Sheet>
  );
}
