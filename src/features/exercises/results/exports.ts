import type { App } from '../../../app';
import { myDocuments, type SavedDocument } from '../../../documents/myDocuments';
import { openDocument, shareDocument } from '../../documents';
import { exportBankExercises, type ExerciseBankQuery } from '../exerciseRequests';

/** Has the sheet made and keeps it. */
async function saveExerciseExport(
  app: App,
  query: ExerciseBankQuery,
  ids: readonly string[],
  format: 'PDF' | 'DOCX',
): Promise<SavedDocument> {
  const bytes = await exportBankExercises(app.requests, query, ids, format);
  const name = `Exercices_${query.choices.level}.${format === 'PDF' ? 'pdf' : 'docx'}`;
  return app.service(myDocuments).copyToDownloads(name, bytes, 'exercices');
}

export const openExerciseExport = async (app: App, ...wanted: [ExerciseBankQuery, readonly string[], 'PDF' | 'DOCX']) =>
  openDocument(app, await saveExerciseExport(app, ...wanted));

/** Browsers share PDF files, but no Word files. */
export const shareExerciseExport = async (app: App, query: ExerciseBankQuery, ids: readonly string[]) =>
  shareDocument(
    app,
    await saveExerciseExport(app, query, ids, 'PDF'),
    `Exercices ${query.choices.level} — ${query.choices.lesson}`,
  );
