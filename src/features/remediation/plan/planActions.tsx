/*
 * Turns a tap in the plan of a week into a dialog, a saved change and a message. A line's answer
 * becomes a `PlanChange`, which `save` passes to `saveSessionPlan`, while objectives go through
 * `editRecords` to the class's configuration. Changes are functions of the stored plan rather than
 * finished plans, so they apply to what is kept at the moment of writing. Closing a dialog without
 * an answer saves nothing.
 */
import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { RuleError } from '../../../core/errors';
import type { GroupObjectives } from '../guides/weekObjectives';
import { editRecords } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { loadSessionPlan, planWeekKey } from '../records/classConfiguration';
import type { AddedLine, PlanEdits } from '../sessions/planEdits';
import { GroupObjectivesDialog, type ObjectivesAnswer } from './GroupObjectivesDialog';
import { addLine, changeRow, restoreRow, type PlanChange, type RowAction, type TypedLine } from './planChanges';
import type { PlanRow } from './planRow';
import { PlanRowEditor } from './PlanRowEditor';
import { groupChoices } from './planRows';
import { redoSheetFromPlan, saveSessionPlan, saveWeekObjectives } from './saveSessionPlan';
import type { PlanDay, WeeklySessionPlan } from './weekPlan';

export interface PlannedWeek extends ModuleScreenProps {
  monday: Day;
}

/** What a tap in the plan of a week does. */
export interface PlanActions {
  readonly add: (plan: WeeklySessionPlan, day: PlanDay) => Promise<void>;
  readonly edit: (day: PlanDay, row: PlanRow) => Promise<void>;
  /** Makes the sheet of a day again, which the teacher had corrected. */
  readonly redoSheet: (day: PlanDay) => Promise<void>;
  readonly editObjectives: (plan: WeeklySessionPlan, objectives: GroupObjectives) => Promise<void>;
}

export function planActions({ navigator }: App, { context, discipline, monday }: PlannedWeek): PlanActions {
  // `takeBack` writes the sheet's former content back, and refuses with a `RuleError` if the sheet
  // has been corrected by hand again in the meantime.
  const redoSheet = async (sessionId: string) => {
    const takeBack = await redoSheetFromPlan(context, sessionId);
    navigator.showTimedMessage("Fiche refaite d'après le plan.", { label: 'Annuler', run: takeBack });
  };
  // `undo` is a function and not a ready change, because what it restores is known only once
  // `change` has run. It is called when "Annuler" is tapped, and its result goes through
  // `saveSessionPlan` too, so an unretouched sheet follows the plan back.
  const save = async (sessionId: string, change: PlanChange, undo?: () => PlanChange) => {
    const sheet = await saveSessionPlan(context, sessionId, change);
    const action = undo && {
      label: 'Annuler',
      run: () => saveSessionPlan(context, sessionId, undo()),
      undone: 'Ligne remise comme avant.',
    };
    // For `retouchee` the plan was written but the sheet left alone, so this message offers to
    // redo the sheet in place of `action`.
    if (sheet !== 'retouchee') return navigator.showTimedMessage('Plan enregistré.', action);
    navigator.messages.show({
      text: "Plan enregistré. La fiche de ce jour avait été retouchée : elle n'a pas été changée.",
      action: { label: 'Refaire la fiche', run: () => redoSheet(sessionId) },
    });
  };
  return {
    redoSheet: ({ sessionId }) => redoSheet(sessionId),
    async add({ levelGroup }, { sessionId, name }) {
      const line = await navigator.show<AddedLine>(
        <PlanRowEditor
          line={`${sessionId}_ajout`}
          title={`Ajouter une ligne · ${name}`}
          initial={{ objectif: '', activites: '', organisation: '', materiel: '', duree: 15 }}
          groups={groupChoices(context.guide, discipline, levelGroup)}
        />,
      );
      if (line) await save(sessionId, addLine(line));
    },
    async edit({ sessionId, name }, row) {
      const change = await navigator.show<TypedLine | RowAction>(
        <PlanRowEditor
          line={`${sessionId}_${row.key}`}
          title={`${name} · ${row.label}`}
          notice={row.removed ? "Cette ligne est retirée : elle n'est ni imprimée ni dans la fiche." : undefined}
          initial={row}
          actions={actionsOf(row)}
        />,
      );
      // Anything but a string is either typed text or a closed dialog; typed text is saved without
      // an undo.
      if (typeof change !== 'string') return change && save(sessionId, changeRow(row, change));
      let before: PlanEdits;
      // Keeps the stored plan as it was just before the action, read within the same edit. `save`
      // must run `act` before the undo can read `before`; if the change is applied a second time
      // after a failed sheet, the later plan is the one kept.
      const act: PlanChange = (plan) => changeRow(row, change)((before = plan));
      await save(sessionId, act, () => restoreRow(row, before));
    },
    async editObjectives({ week }, objectives) {
      const of = { discipline, week, monday };
      const name = [context.place.classroom_id, planWeekKey(of)].join('_');
      const answer = await navigator.show<ObjectivesAnswer>(
        <GroupObjectivesDialog objectives={objectives} week={name} />,
      );
      if (!answer) return;
      const { groupId, monthObjective: mois, weekObjective: semaine } = objectives;
      // Passing `undefined` drops the group's entry for the week, which brings the guide's
      // objectives back.
      const keep = (own: { mois: string; semaine: string } | undefined) =>
        editRecords(context, (editing) => saveWeekObjectives(editing, of, groupId, own));
      if (answer !== 'retablir') {
        await keep(answer);
        return navigator.showTimedMessage('Objectifs enregistrés.');
      }
      await keep(undefined);
      navigator.showTimedMessage('Objectifs du guide rétablis.', {
        label: 'Annuler',
        run: () =>
          editRecords(context, async (editing) => {
            // An entry for this group means that objectives were typed after the reset, and the
            // undo must not overwrite them. Check and write share one edit.
            if ((await loadSessionPlan(editing, of))[groupId])
              throw new RuleError('Ces objectifs ont été changés depuis : ils restent.');
            await saveWeekObjectives(editing, of, groupId, { mois, semaine });
          }),
      });
    },
  };
}

/**
 * A line of the teacher's own can only be deleted, as the guide has nothing to go back to; its
 * place may be 0, hence the test against `undefined`. A removed guide line also counts as edited,
 * so it offers both "Remettre", which keeps the typed texts, and "Rétablir", which drops them.
 */
function actionsOf({ added, removed, edited }: PlanRow): { value: RowAction; label: string }[] {
  if (added !== undefined) return [{ value: 'supprimer', label: 'Supprimer la ligne' }];
  return [
    removed ? { value: 'remettre', label: 'Remettre la ligne' } : { value: 'retirer', label: 'Retirer la ligne' },
    ...(edited ? [{ value: 'retablir', label: 'Rétablir la proposition' } as const] : []),
  ];
}
