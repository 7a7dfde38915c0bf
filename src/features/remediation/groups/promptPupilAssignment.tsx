/*
 * Lets the teacher move a pupil into a group, or out of all of them, with one tap on a sheet. The
 * tap closes the sheet with the group and the reason, which are then joined to the discipline, the
 * pupil and today's date and recorded in a single edit.
 */
import { withDe } from '../../../core/frenchWords';
import { CircleMinus, UsersRound } from 'lucide';
import { useState } from 'react';
import type { App } from '../../../app';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { editRecords, type ClassPupil } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { recordGroupAssignment, type GroupRecord } from './groups';

interface Chosen {
  /** None: out of all groups. */
  readonly groupId: string | undefined;
  /**
   * Null when the field was left blank, so an empty string is not recorded.
   */
  readonly reason: string | null;
}
interface Prompt {
  readonly pupil: ClassPupil;
  /** What the teacher wrote beside the last choice. */
  readonly reason: string;
  readonly groups: readonly GroupRecord[];
}

/** Puts one pupil into a group by hand: no proposal changes that. */
export async function promptPupilAssignment(
  { navigator, platform }: App,
  { context, discipline }: ModuleScreenProps,
  prompt: Prompt,
): Promise<void> {
  const chosen = await navigator.show<Chosen>(<AssignmentSheet {...prompt} />);
  // Taking the pupil out of all groups still answers an object, whose groupId is undefined, and so
  // passes this check.
  if (!chosen) return;
  const assignment = { discipline, pupilId: prompt.pupil.id, origin: 'manuel', today: platform.clock.today() } as const;
  await editRecords(context, (editing) => recordGroupAssignment(editing, { ...assignment, ...chosen }));
}

function AssignmentSheet({ pupil, groups, reason }: Prompt) {
  const { close } = useRoute();
  // Starts from the earlier reason: a tap without typing records it again, and emptying the field
  // first drops it.
  const [typed, setTyped] = useState(reason);
  const choose = (groupId: string | undefined) => close({ groupId, reason: typed.trim() || null } satisfies Chosen);
  return (
    <Sheet title={`Groupe ${withDe(pupil.name)}`}>
      <TextField label="Motif (facultatif)" capitals="sentences" value={typed} onChange={setTyped} />
      {groups.map(({ id, donnees }) => (
        <SheetAction key={id} icon={UsersRound} label={donnees.nom ?? ''} onTap={() => choose(id)} />
      ))}
      <SheetAction icon={CircleMinus} label="Retirer de tout groupe" onTap={() => choose(undefined)} />
    </Sheet>
  );
}
