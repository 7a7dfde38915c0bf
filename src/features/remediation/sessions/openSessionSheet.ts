import type { App } from '../../../app';
import { routes } from '../../../routes';
import { phoneSheet } from '../../sheets';
import { documentMarkOf } from '../module/documentMark';
import {
  createRecord,
  editRecords,
  tellChange,
  updateRecord,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { findSession } from '../records/sessions';
import { buildSessionSheet } from './sessionSheet';

/** Shows the sheet of a session, made at the first opening; ends when it is closed. */
export async function openSessionSheet(app: App, context: ModuleContext, sessionId: string): Promise<void> {
  const recordId = await editRecords(context, (editing) => sheetOfSession(editing, sessionId));
  const source = phoneSheet(app, {
    ...{ store: context.store, recordId, mark: documentMarkOf(app, context) },
    onSaved: () => tellChange(context),
  });
  await app.navigator.open(routes.sheet, { source });
}

/** The sheet that is kept for a session is the teacher's: only where there is none, one is made. */
export async function sheetOfSession(context: ModuleEditing, sessionId: string): Promise<string> {
  const session = await findSession(context, sessionId);
  const { fiche_id, discipline = '', date } = session.donnees;
  const kept = fiche_id ? await context.records.getRecord(fiche_id) : undefined;
  if (kept && !kept.supprime) return kept.id;
  const contenu = await buildSessionSheet(context, session);
  const { id } = await createRecord(context, {
    type: 'fiche',
    donnees: {
      ...{ seance_id: sessionId, niveau: contenu.niveau, discipline, titre: contenu.titre_affiche },
      ...{ date: date ?? null, contenu, modifications: {} },
    },
  });
  await updateRecord<'seance'>(context, sessionId, { ...session.donnees, fiche_id: id });
  return id;
}
