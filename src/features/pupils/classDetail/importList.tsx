/*
 * Brings pupils into a class from an Excel file, and hands out the template for such a file. Both
 * run inside `told`, which is given the opening words of the failure message, and both need
 * `ensureSynced` to succeed before they ask the server. The import goes from file to preview to
 * agreement, and only then writes; the bytes are read once and serve each step.
 */
import type { App } from '../../../app';
import { NoConnectionError, PlatformError } from '../../../core/errors';
import { counted } from '../../../core/numbers';
import {
  downloadImportTemplate,
  importPupils,
  previewImport,
  type ImportPreview,
} from '../../../data/client/pupilImport';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { classDisplayName, ensureSynced, placeOfClass, told, type ClassEntry } from '../../schools';
import { refreshClass } from './refreshClass';
import { ImportPreviewDialog, type ImportAnswer } from './ImportPreviewDialog';

export async function importClassList(app: App, entry: ClassEntry): Promise<void> {
  const { api, navigator, platform } = app;
  await told(app, "Échec de l'import.", async () => {
    // Comes before the choice of a file, so nobody picks one in vain while offline.
    if (!platform.network.connected) throw new NoConnectionError();
    // Asked for before anything else: browsers open the choice of a file only within the tap.
    const file = await platform.pickers.file(['.xlsx']);
    if (!file) return false;
    const place = placeOfClass(entry);
    // Repeats itself as long as the dialog answers with a string, the name of another list in the
    // file: each time the same bytes are previewed again with that list. Any other truthy answer
    // yields the preview just shown, a falsy one ends the import.
    const agreedPreview = async (list?: string): Promise<ImportPreview | undefined> => {
      const preview = await runWithProgress(navigator, async () =>
        (await ensureSynced(app)) ? previewImport(api, place, file.bytes, list) : undefined,
      );
      // Shown after the progress dialog has done its work, and not at all if syncing failed and
      // there is no preview.
      const answer = preview && (await navigator.show<ImportAnswer>(<ImportPreviewDialog {...preview} />));
      return typeof answer === 'string' ? agreedPreview(answer) : answer && preview;
    };
    const preview = await agreedPreview();
    if (!preview) return false;
    return runWithProgress(navigator, async () => {
      try {
        // Takes the list from the agreed preview, so what is imported is what was last shown, even
        // after several changes of list.
        const count = await importPupils(api, place, file.bytes, preview.list?.name);
        navigator.showTimedMessage(counted(count, 'élève importé'));
        return true;
      } finally {
        // Also where the answer was lost: the pupils may have come in.
        await refreshClass(app, entry);
      }
    });
  });
}

export async function openImportTemplate(app: App, entry: ClassEntry): Promise<void> {
  const { api, navigator, platform } = app;
  await told(app, "Échec de l'export du modèle.", async () => {
    const bytes = await runWithProgress(navigator, async () =>
      (await ensureSynced(app))
        ? downloadImportTemplate(api, placeOfClass(entry), {
            name: classDisplayName(entry),
            level: entry.record.niveau ?? '',
          })
        : undefined,
    );
    if (!bytes) return false;
    // Whole seconds since 1970 keep the names apart: 1,500,900 ms gives `modele_eleves_1500.xlsx`.
    // Two templates within one second share a name.
    const name = `modele_eleves_${Math.floor(platform.clock.now().getTime() / 1000)}.xlsx`;
    // A falsy answer becomes an error, so that a file that did not open is not taken for a
    // success.
    if (!(await platform.outside.openFile(name, bytes))) throw new PlatformError('open');
    return true;
  });
}
