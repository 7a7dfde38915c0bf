/*
 * Lets the teacher reword the month and week objectives of one group. The fields start from the
 * current objectives or from work begun earlier, and the dialog closes with the two trimmed texts
 * or with a request to restore. It saves no objective itself: whoever opened it acts on the
 * answer.
 */
import { useState } from 'react';
import { useApp } from '../../../app';
import { textLengths } from '../../../core/textLengths';
import { BegunWork } from '../../../data/begunWork';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { useBegunForm } from '../../../ui/useBegunForm';
import type { GroupObjectives } from '../guides/weekObjectives';
import form from '../module/form.module.css';

/**
 * The bare word asks to drop the teacher's wording; the object carries both texts, even if only
 * one was changed.
 */
export type ObjectivesAnswer = 'retablir' | { readonly mois: string; readonly semaine: string };

/** What a group works towards, in the teacher's own words; `week` names the class, discipline and week. */
export function GroupObjectivesDialog({ objectives, week }: { objectives: GroupObjectives; week: string }) {
  const { platform } = useApp();
  const { close } = useRoute();
  const { groupId, groupLabel, monthObjective, weekObjective, edited } = objectives;
  // Made once, by the state initialiser, so that every render works on the same begun text. Week
  // and group are both in the key, which keeps the drafts of two groups in the same week apart.
  const [begun] = useState(() => new BegunWork(platform, `objectifs_commences_${week}_${groupId}`));
  const [typed, setTyped, unsaved] = useBegunForm(begun, { mois: monthObjective, semaine: weekObjective });
  // Text made only of spaces is answered as an empty string.
  const save = () => close({ mois: typed.mois.trim(), semaine: typed.semaine.trim() } satisfies ObjectivesAnswer);
  return (
    <Dialog
      title={groupLabel}
      unsaved={unsaved}
      actions={
        <>
          {edited && <AnswerButton label="Rétablir" answer={'retablir' satisfies ObjectivesAnswer} />}
          <DialogButtons label="Enregistrer" onTap={save} />
        </>
      }
    >
      <div className={form.fields}>
        <TextField
          label="Objectif du mois"
          lines={3}
          longest={textLengths.page}
          capitals="sentences"
          value={typed.mois}
          onChange={(mois) => setTyped({ ...typed, mois })}
        />
        <TextField
          label="Objectif de la semaine"
          lines={3}
          longest={textLengths.page}
          capitals="sentences"
          value={typed.semaine}
          onChange={(semaine) => setTyped({ ...typed, semaine })}
        />
      </div>
    </Dialog>
  );
}
