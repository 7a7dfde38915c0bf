import { RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import type { SavedObjectives } from '../guides/weekObjectives';
import type { ModuleRecord } from '../module/contents';
import { editRecords, updateRecord, type ModuleContext, type ModuleEditing } from '../module/moduleContext';
import { loadClassConfig, loadSessionPlan, planWeekKey, type PlannedWeekOfGuide } from '../records/classConfiguration';
import { findSession, findSheetOf, sheetStatusOf, type SessionRecord, type SheetPlanStatus } from '../records/sessions';
import { readPlanEdits } from '../sessions/planEdits';
import { buildLibrarySessionSheet } from '../sessions/sessionSheet';
import type { PlanChange } from './planChanges';

/** Keeps a change of a session's plan; its sheet follows, unless the teacher has corrected it by hand. */
export async function saveSessionPlan(
  context: ModuleContext,
  sessionId: string,
  change: PlanChange,
): Promise<SheetPlanStatus> {
  const write = async (editing: ModuleEditing) => {
    const { donnees } = await findSession(editing, sessionId);
    const plan = change(readPlanEdits(donnees.plan));
    await updateRecord<'seance'>(editing, sessionId, { ...donnees, plan });
  };
  try {
    return await editRecords(context, async (editing) => {
      await write(editing);
      return rebuildSheetFromPlan(editing, sessionId);
    });
  } catch (failure) {
    await editRecords(context, write); // the change counts more than its sheet
    throw new RuleError(
      `Plan enregistré, mais la fiche de ce jour n'a pas pu être refaite. ${networkErrorMessage(failure)}`,
    );
  }
}

/** Makes the sheet of a session again from its plan, where it has one that the teacher has not corrected by hand. */
async function rebuildSheetFromPlan(context: ModuleEditing, sessionId: string): Promise<SheetPlanStatus> {
  const session = await findSession(context, sessionId);
  const sheet = await findSheetOf(context, session);
  const status = sheetStatusOf(sheet);
  if (sheet && status === 'aJour') await rebuildSheet(context, session, sheet);
  return status;
}

async function rebuildSheet(context: ModuleEditing, session: SessionRecord, sheet: ModuleRecord<'fiche'>) {
  const contenu = await buildLibrarySessionSheet(context, session);
  await updateRecord<'fiche'>(context, sheet.id, { ...sheet.donnees, contenu, modifications: {} });
}

/** Gives up what was corrected by hand; answers how it is brought back. */
export const redoSheetFromPlan = (context: ModuleContext, sessionId: string): Promise<() => Promise<void>> =>
  editRecords(context, async (editing) => {
    const session = await findSession(editing, sessionId);
    const sheet = await findSheetOf(editing, session);
    if (!sheet) throw new RuleError("Cette fiche n'existe plus.");
    await rebuildSheet(editing, session, sheet);
    return async () => {
      await editRecords(context, async (later) => {
        if (sheetStatusOf(await findSheetOf(later, session)) === 'retouchee')
          throw new RuleError('Cette fiche a été retouchée depuis : elle reste comme elle est.');
        await updateRecord<'fiche'>(later, sheet.id, sheet.donnees);
      });
    };
  });

/** Keeps the teacher's own objectives of a group for a week; none gives back the guide's. */
export async function saveWeekObjectives(
  context: ModuleEditing,
  of: PlannedWeekOfGuide,
  groupId: string,
  own: { readonly mois: string; readonly semaine: string } | undefined,
): Promise<void> {
  const config = await loadClassConfig(context);
  if (!config) throw new RuleError("choisissez d'abord la date de début de la programmation");
  const { [groupId]: _former, ...others } = await loadSessionPlan(context, of);
  const week: SavedObjectives = own ? { ...others, [groupId]: own } : others;
  const plans_session = { ...config.donnees.plans_session, [planWeekKey(of)]: week };
  await updateRecord<'config_classe'>(context, config.id, { ...config.donnees, plans_session });
}
