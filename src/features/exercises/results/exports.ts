/*
 * Fetches a sheet of the chosen exercises, saves it and then opens or shares it. Both exported
 * functions go through `exportExercises` and differ only in the last step, passed as `use`;
 * sharing also fixes the format to PDF.
 */
import type { App } from '../../../app';
import { joinedFileName } from '../../../documents/fileNames';
import { myDocuments, type SavedDocument } from '../../../documents/myDocuments';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import { handOverMade, openDocument, shareDocument } from '../../documents';
import { exportBankExercises, type ExerciseBankQuery } from '../exerciseRequests';

/**
 * The ids name the exercises to print; the query supplies the level, discipline label and lesson
 * that go with them.
 */
export interface WantedExport {
  readonly query: ExerciseBankQuery;
  readonly ids: readonly string[];
  readonly format: 'PDF' | 'DOCX';
}

/** Has the sheet made, keeps it and hands it to `use`. */
async function exportExercises(
  app: App,
  route: RouteInside,
  { query, ids, format }: WantedExport,
  use: (saved: SavedDocument) => Promise<void>,
): Promise<void> {
  // Comes first: if the download fails, the rejection goes to the caller and nothing has been
  // saved.
  const bytes = await exportBankExercises(app.requests, query, ids, format);
  const { level = '', lesson = '' } = query.choices;
  // The format decides the extension: PDF gives pdf, DOCX gives docx.
  const name = joinedFileName(['Exercices', level, lesson], format === 'PDF' ? 'pdf' : 'docx');
  const subFolder = 'exercices';
  // Saving and `use` are handed over as one function, so `handOverMade` decides when they run;
  // `use` needs the saved document and therefore waits for the copy.
  await handOverMade(app, route, { name, bytes }, subFolder, async () =>
    use(await app.service(myDocuments).copyToDownloads(name, bytes, subFolder)),
  );
}

export const openExerciseExport = (app: App, route: RouteInside, wanted: WantedExport) =>
  exportExercises(app, route, wanted, (saved) => openDocument(app, saved));

/** Browsers share PDF files, but no Word files. */
export const shareExerciseExport = (app: App, route: RouteInside, { query, ids }: Omit<WantedExport, 'format'>) =>
  exportExercises(app, route, { query, ids, format: 'PDF' }, (saved) =>
    shareDocument(app, saved, `Exercices ${query.choices.level} — ${query.choices.lesson}`),
  );
