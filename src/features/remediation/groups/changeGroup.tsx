/*
 * Lets the teacher rename or withdraw a group, starting from a sheet that offers both. The sheet's
 * answer picks the path, each path asks once more, for the new name or for agreement, and then a
 * single edit is made. Leaving at either step changes nothing.
 */
import { CircleMinus, SquarePen } from 'lucide';
import type { App } from '../../../app';
import { confirm } from '../../../ui/ConfirmDialog';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { editRecords, type ModuleContext } from '../module/moduleContext';
import { renameGroup, withdrawGroup, type GroupRecord } from './groups';

/** Renames a group or withdraws it; `size`: how many pupils it has. */
export async function changeGroup(
  { navigator }: App,
  context: ModuleContext,
  group: GroupRecord,
  size: number,
): Promise<void> {
  // The name may be absent; the empty text then serves as title, as initial value and for the
  // comparison.
  const { nom = '' } = group.donnees;
  const chosen = await navigator.show<'rename' | 'withdraw'>(<GroupSheet name={nom} />);
  if (chosen === 'rename') {
    const name = await askText(navigator, {
      ...{ title: 'Renommer le groupe', label: 'Nom du groupe', confirm: 'Enregistrer', initial: nom },
    });
    // A missing, empty or unchanged name writes nothing.
    if (name && name !== nom) await editRecords(context, (editing) => renameGroup(editing, group, name));
  }
  if (chosen === 'withdraw') {
    const agreed = await confirm(navigator, {
      title: 'Retirer ce groupe ?',
      text: withoutGroup(size),
      ...{ yes: 'Retirer', danger: true },
    });
    // Just the group's record is written. The assignments to it stay stored, but
    // currentAssignments no longer counts them, which is why the question speaks of pupils without
    // a group.
    if (agreed) await editRecords(context, (editing) => withdrawGroup(editing, group));
  }
}

/**
 * Three wordings for French number: 0 has its own sentence, 1 the singular, and 4 gives "Ses 4
 * élèves seront sans groupe."
 */
function withoutGroup(size: number): string {
  if (size === 0) return 'Il ne contient aucun élève.';
  return size === 1 ? 'Son élève sera sans groupe.' : `Ses ${size} élèves seront sans groupe.`;
}

function GroupSheet({ name }: { name: string }) {
  const { close } = useRoute();
  return (
    <Sheet title={name}>
      <SheetAction icon={SquarePen} label="Renommer" onTap={() => close('rename')} />
      <SheetAction icon={CircleMinus} label="Retirer ce groupe" danger onTap={() => close('withdraw')} />
    </Sheet>
  );
}
