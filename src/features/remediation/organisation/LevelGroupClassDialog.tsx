/*
 * Asks for which level group a separate class is made and what it is called. Two states drive it:
 * the chosen group and the typed name, which stays undefined while the proposal applies. The
 * confirm button carries both as its answer.
 */
import { useState } from 'react';
import { RadioRows } from '../../../ui/choices/RadioRows';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField } from '../../../ui/fields/TextField';
import { levelGroupLabel, levelGroupsOf } from '../guides/lookups';
import form from '../module/form.module.css';
import type { ModuleScreenProps } from '../module/ModulePage';
import { levelGroupClassName } from './organisation';

export interface LevelGroupClass {
  readonly levelGroup: string;
  readonly name: string;
}

/** Answers a `LevelGroupClass`. The name follows the group until the teacher types one. */
export function LevelGroupClassDialog({ context, discipline, first }: ModuleScreenProps & { first: string }) {
  const [levelGroup, setGroup] = useState(first);
  const [typed, setTyped] = useState<string>();
  const proposed = levelGroupClassName(context, discipline, levelGroup);
  // A field that is emptied or holds only spaces shows as typed, but the answer then carries the
  // proposed name.
  const name = typed?.trim() || proposed;
  return (
    <Dialog
      title="Classe de remédiation"
      text="Une classe à part est créée dans « Mes classes » pour le groupe de niveau que vous recevez. Votre classe habituelle ne change pas."
      actions={<DialogButtons label="Créer la classe" answer={{ levelGroup, name } satisfies LevelGroupClass} />}
    >
      <div className={form.fields}>
        <RadioRows
          label="Groupe de niveau"
          options={levelGroupsOf(context.guide, discipline).map(({ id }) => ({
            ...{ value: id, label: levelGroupLabel(context.guide, discipline, id) },
          }))}
          value={levelGroup}
          onChange={(chosen) => {
            // Typed text equal to the proposal counts as untyped. With "Remédiation N1 Lecture"
            // retyped, choosing N2 proposes the N2 name; any other text is kept.
            if (typed?.trim() === proposed) setTyped(undefined);
            setGroup(chosen);
          }}
        />
        <TextField label="Nom de la classe" capitals="sentences" value={typed ?? proposed} onChange={setTyped} />
      </div>
    </Dialog>
  );
}
