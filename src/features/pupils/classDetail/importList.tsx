import type { App } from '../../../app';
import { PlatformError } from '../../../core/errors';
import {
  downloadImportTemplate,
  importPupils,
  previewImport,
  type ImportPreview,
} from '../../../data/client/pupilImport';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { classDisplayName, ensureSynced, told, type ClassEntry } from '../../schools';
import { placeOf, refreshClass } from './classEntry';
import css from './ClassDetailScreen.module.css';

export async function importClassList(app: App, entry: ClassEntry): Promise<void> {
  const { api, navigator, platform } = app;
  // Asked for first: browsers open the choice of a file only within the tap.
  const file = await platform.pickers.file(['.xlsx']);
  if (!file) return;
  const place = placeOf(entry);
  await told(app, "Échec de l'import.", async () => {
    const preview = await runWithProgress(navigator, async () =>
      (await ensureSynced(app)) ? previewImport(api, place, file.bytes) : undefined,
    );
    if (!preview || !(await navigator.show<boolean>(<PreviewDialog {...preview} />))) return false;
    return runWithProgress(navigator, async () => {
      try {
        const count = await importPupils(api, place, file.bytes);
        navigator.showTimedMessage(`${count} élève(s) importé(s)`);
        return true;
      } finally {
        // Also where the answer was lost: the pupils may have come in.
        await refreshClass(app, entry);
      }
    });
  });
}

function PreviewDialog({ ready, faults, duplicates }: ImportPreview) {
  return (
    <Dialog
      title="Aperçu de l'import"
      text={
        <span className={css.lines}>
          {`${ready} élève(s) prêt(s) à être importé(s)\n${faults} erreur(s) détectée(s)\n${duplicates} doublon(s) potentiel(s) (déjà dans la classe)`}
        </span>
      }
      actions={
        <>
          <AnswerButton label="Annuler" answer={false} />
          <AnswerButton
            label="Importer"
            look="filled"
            answer
            unavailable={ready === 0 && 'Aucun élève de ce fichier ne peut être importé.'}
          />
        </>
      }
    />
  );
}

export async function openImportTemplate(app: App, entry: ClassEntry): Promise<void> {
  const { api, navigator, platform } = app;
  await told(app, "Échec de l'export du modèle.", async () => {
    const bytes = await runWithProgress(navigator, async () =>
      (await ensureSynced(app))
        ? downloadImportTemplate(api, placeOf(entry), {
            name: classDisplayName(entry),
            level: entry.record.niveau ?? '',
          })
        : undefined,
    );
    if (!bytes) return false;
    const name = `modele_eleves_${Math.floor(platform.clock.now().getTime() / 1000)}.xlsx`;
    if (!(await platform.outside.openFile(name, bytes))) throw new PlatformError('open');
    return true;
  });
}
