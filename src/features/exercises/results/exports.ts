import type { App } from '../../../app';
import { myDocuments, type SavedDocument } from '../../../documents/myDocuments';
import { openDocument, shareDocument } from '../../documents';
import { exportBankExercises, type ExerciseQuery } from '../exerciseRequests';

/** Has the sheet made and keeps it. */
async function kept(
  app: App,
  query: ExerciseQuery,
  ids: readonly string[],
  format: 'PDF' | 'DOCX',
): Promise<SavedDocument> {
  const bytes = await exportBankExercises(app.requests, query, ids, format);
  const name = `Exercices_${query.choices.level}.${format === 'PDF' ? 'pdf' : 'docx'}`;
  return app.service(myDocuments).copyToDownloads(name, bytes, 'exercices');
}

export const openExercises = async (app: App, ...wanted: [ExerciseQuery, readonly string[], 'PDF' | 'DOCX']) =>
  openDocument(app, await kept(app, ...wanted));

/** Browsers share PDF files, but no Word files. */
export const shareExercises = async (app: App, query: ExerciseQuery, ids: readonly string[]) =>
  shareDocument(app, await kept(app, query, ids, 'PDF'), `Exercices ${query.choices.level} — ${query.choices.lesson}`);
