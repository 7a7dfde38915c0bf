import type { App } from '../../../app';
import { routes } from '../../../routes';
import { phoneSheet } from '../../sheets';
import type { ModuleRecord } from '../module/contents';
import {
  createRecord,
  editRecords,
  tellChange,
  updateRecord,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { findSession, findSheetOf, sheetName, type SessionRecord } from '../records/sessions';
import { buildLibrarySessionSheet } from './sessionSheet';

/** Shows the sheet of a session, made at the first opening; ends when it is closed. */
export async function openSlotSheet(app: App, context: ModuleContext, sessionId: string): Promise<void> {
  const recordId = await editRecords(context, (editing) => saveSlotSheet(editing, sessionId));
  const source = phoneSheet(app, {
    ...{ store: context.store, recordId },
    onSaved: () => tellChange(context),
  });
  await app.navigator.open(routes.sheet, { source });
}

/** The sheet that is kept for a session is the teacher's: only where there is none, one is made. */
export async function saveSlotSheet(context: ModuleEditing, sessionId: string): Promise<string> {
  const session = await findSession(context, sessionId);
  const kept = await findSheetOf(context, session);
  if (kept) return keepSheetOf(context, session, kept.id);
  const { discipline = '', date = null } = session.donnees;
  const contenu = await buildLibrarySessionSheet(context, session);
  const { niveau, titre_affiche: titre } = contenu;
  const { id } = await createRecord(context, {
    ...{ type: 'fiche', only: sheetName(sessionId) },
    donnees: { seance_id: sessionId, niveau, discipline, titre, date, contenu, modifications: {} },
  });
  return keepSheetOf(context, session, id);
}

/** What the teacher has corrected in the sheet of another day, in that of this one. */
export async function moveSheet(
  context: ModuleEditing,
  sessionId: string,
  { contenu, modifications }: ModuleRecord<'fiche'>['donnees'],
): Promise<void> {
  const sheetId = await saveSlotSheet(context, sessionId);
  const { donnees } = (await context.records.getRecord(sheetId)) as ModuleRecord<'fiche'>;
  if (!contenu || !donnees.contenu) return;
  const { Date, Semaine } = donnees.contenu.en_tete;
  const moved = { ...contenu, en_tete: { ...contenu.en_tete, Date, Semaine } };
  await updateRecord<'fiche'>(context, sheetId, { ...donnees, contenu: moved, modifications });
}

async function keepSheetOf(context: ModuleEditing, { id, donnees }: SessionRecord, fiche_id: string): Promise<string> {
  if (donnees.fiche_id !== fiche_id) await updateRecord<'seance'>(context, id, { ...donnees, fiche_id });
  return fiche_id;
}
