import { useState } from 'react';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import type { GroupObjectives } from '../guides/weekObjectives';
import form from '../module/form.module.css';

export type ObjectivesAnswer = 'retablir' | { readonly mois: string; readonly semaine: string };

/** What a group works towards, in the teacher's own words. */
export function GroupObjectivesDialog({ objectives }: { objectives: GroupObjectives }) {
  const { close } = useRoute();
  const { groupLabel, monthObjective, weekObjective, edited } = objectives;
  const [month, setMonth] = useState(monthObjective);
  const [week, setWeek] = useState(weekObjective);
  const save = () => close({ mois: month.trim(), semaine: week.trim() } satisfies ObjectivesAnswer);
  return (
    <Dialog
      title={groupLabel}
      actions={
        <>
          {edited && <AnswerButton label="Rétablir" answer={'retablir' satisfies ObjectivesAnswer} />}
          <DialogButtons label="Enregistrer" onTap={save} />
        </>
      }
    >
      <div className={form.fields}>
        <TextField label="Objectif du mois" lines={3} capitals="sentences" value={month} onChange={setMonth} />
        <TextField label="Objectif de la semaine" lines={3} capitals="sentences" value={week} onChange={setWeek} />
      </div>
    </Dialog>
  );
}
