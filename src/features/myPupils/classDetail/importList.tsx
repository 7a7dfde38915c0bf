/*
 * Brings the pupils of a spreadsheet into a class and hands out the template to fill in. An import
 * keeps a fixed order: connection, choice of the file, preview, a question if the file seems to
 * belong to another class, the import itself, a refresh of the class, then a message that may
 * offer to undo it. Giving up at one of the early steps returns `false` to `told` before
 * `importPupils` is called.
 */
import type { App } from '../../../app';
import { NoConnectionError, PlatformError } from '../../../core/errors';
import { classLevelOf, isPrimaryLevel, levelsNamed } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import {
  downloadImportTemplate,
  importPupils,
  previewImport,
  type Imported,
  type ImportPreview,
} from '../../../data/client/pupilImport';
import { confirm } from '../../../ui/ConfirmDialog';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { followClassList } from '../../register';
import {
  activeClassOf,
  classDisplayName,
  classHub,
  classLabel,
  ensureSynced,
  placeOfClass,
  told,
  type ClassEntry,
} from '../../schools';
import { putPupilsAway } from '../pupilTrash';
import { refreshClass } from './refreshClass';
import { ImportPreviewDialog, type ImportAnswer } from './ImportPreviewDialog';

export async function importClassList(app: App, entry: ClassEntry): Promise<void> {
  const { api, navigator, platform } = app;
  await told(app, "Échec de l'import.", async () => {
    if (!platform.network.connected) throw new NoConnectionError();
    // Asked for before anything else: browsers open the choice of a file only within the tap.
    const file = await platform.pickers.file(['.xlsx']);
    if (!file) return false;
    const place = placeOfClass(entry);
    const { entries } = await app.service(classHub).classes();
    const className = classLabel(activeClassOf(entry), entries, platform.clock.today());
    // Shows the preview and returns it only if the teacher agrees. A text as answer is the name of
    // another list in the file: answering « CE2 » runs the whole step again with that list, until
    // the answer is no longer a text. Without a sync there is no preview and no dialog, and the
    // result is undefined, as it is when the dialog is closed without agreeing.
    const agreedPreview = async (list?: string): Promise<ImportPreview | undefined> => {
      const preview = await runWithProgress(navigator, async () =>
        (await ensureSynced(app)) ? previewImport(api, place, file.bytes, list) : undefined,
      );
      const answer =
        preview && (await navigator.show<ImportAnswer>(<ImportPreviewDialog {...preview} className={className} />));
      return typeof answer === 'string' ? agreedPreview(answer) : answer && preview;
    };
    const preview = await agreedPreview();
    if (!preview) return false;
    // What the preview says of the list comes first. The file name is looked at only when the file
    // has fewer than two lists, as it can't tell which of several was picked.
    const other = preview.list?.otherClass ?? (preview.lists.length < 2 ? levelInName(file.name, entry) : undefined);
    if (other && !(await isMeant(app, className, other))) return false;
    // Shared by both ways the result can arrive, directly or through `late`, so that the message
    // and its undo are the same.
    const tell = (imported: Imported) => tellImported(app, entry, imported);
    const imported = await runWithProgress(
      navigator,
      async () => {
        try {
          // The same bytes and the same list as in the agreed preview, so that what comes in is
          // what was shown.
          return await importPupils(api, place, file.bytes, preview.list?.name);
        } finally {
          // Also where the answer was lost: the pupils may have come in.
          await refreshClass(app, entry);
        }
      },
      { late: tell },
    );
    if (imported) await tell(imported);
    return imported !== undefined;
  });
}

/** « Liste CE2.xlsx » for a CE1. « GS » may be a school. */
function levelInName(fileName: string, { record }: ClassEntry): string | undefined {
  const named = levelsNamed(fileName).filter(isPrimaryLevel);
  const own = classLevelOf(record);
  // No question for a class without a level, nor when its own level is among those named: a CE1
  // with a file naming CE1 and CE2 gives undefined. Otherwise the first primary level named is
  // returned.
  return !own || named.some((level) => level === own) ? undefined : named[0];
}

/** Whoever has two classes may have opened the other one. */
const isMeant = (app: App, className: string, other: string): Promise<boolean> =>
  confirm(app.navigator, {
    title: `Importer dans « ${className} » ?`,
    text: `Ce fichier parle de la classe « ${other} ». Si c'est sa liste, ouvrez d'abord cette classe dans « Mes classes ».`,
    yes: 'Importer quand même',
    danger: true,
  });

/** Where the backend does not say who came in, nobody can be put away again at one touch. */
async function tellImported(app: App, entry: ClassEntry, { count, ids }: Imported): Promise<void> {
  // Read again, because `entry` dates from before the import and lacks the new pupils.
  const { entries } = await app.service(classHub).classes();
  const now = entries.find(({ record }) => record.classroom_id === entry.record.classroom_id);
  // Keeps only the imported ids that are now in the class, and the undo works on those. If 30 came
  // in and 28 are found, the message says 30 and the undo puts 28 away; if none is found, no undo
  // is offered.
  const added = now?.record.eleves.map(({ student_id }) => student_id).filter((id) => ids.includes(id)) ?? [];
  void followClassList(app, activeClassOf(entry));
  const action = {
    label: "Annuler l'import", // a form may stand below by then, with an « Annuler » of its own
    undone: `${counted(added.length, 'élève retiré')} de la classe.`,
    run: () => putPupilsAway(app, entry, added),
  };
  app.navigator.showTimedMessage(counted(count, 'élève importé'), added.length > 0 ? action : undefined);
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
    // The seconds since 1970 keep one template from taking the name of an earlier one:
    // 1700000000123 ms gives `modele_eleves_1700000000.xlsx`.
    const name = `modele_eleves_${Math.floor(platform.clock.now().getTime() / 1000)}.xlsx`;
    // A refusal comes back as a falsy value, not as an exception, so it is turned into one for
    // `told` to handle.
    if (!(await platform.outside.openFile(name, bytes))) throw new PlatformError('open');
    return true;
  });
}
