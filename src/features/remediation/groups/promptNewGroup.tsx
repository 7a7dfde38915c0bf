/*
 * Asks for the name of a new remediation group, then saves it. The dialog closes with the trimmed
 * name, and the records are opened for editing after that answer has come, not while the teacher
 * types. One CP check decides both the wording of the dialog and the origin stored with the group.
 */
import { useState } from 'react';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute, type Navigator } from '../../../ui/navigator';
import form from '../module/form.module.css';
import { editRecords, isCpSupport } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { createRemediationGroup } from './groups';

export async function promptNewGroup(navigator: Navigator, { context, discipline }: ModuleScreenProps): Promise<void> {
  const cp = isCpSupport(context);
  const name = await navigator.show<string>(<NewGroupDialog cp={cp} />);
  // Without a name no edit is started, so the records stay as they were.
  if (!name) return;
  const origin = cp ? 'besoin_cp' : 'adaptation';
  await editRecords(context, (editing) => createRemediationGroup(editing, { discipline, name, origin }));
}

/** Answers the name; a blank one is none. */
function NewGroupDialog({ cp }: { cp: boolean }) {
  const { close } = useRoute();
  const [name, setName] = useState('');
  // Either false or the message to show, so one value serves as both test and explanation: three
  // spaces trim to nothing and block the button and the submit key alike, while " Groupe A "
  // passes and is answered as "Groupe A".
  const missing = !name.trim() && 'Indiquez le nom du groupe.';
  const create = () => close(name.trim());
  return (
    <Dialog
      title={cp ? 'Nouveau groupe de besoins' : 'Groupe interne (adaptation)'}
      actions={<DialogButtons label="Créer" unavailable={missing} onTap={create} />}
    >
      <div className={form.fields}>
        <TextField
          label="Nom du groupe"
          capitals="sentences"
          takesFocus
          required
          value={name}
          onChange={setName}
          onSubmit={missing ? undefined : create}
        />
        {!cp && (
          <p className="body-text">
            Ce groupe sera signalé comme une adaptation interne&nbsp;: il ne correspond pas au dispositif interclasses
            décrit dans les guides.
          </p>
        )}
      </div>
    </Dialog>
  );
}
