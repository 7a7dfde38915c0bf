import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { confirm } from '../../../ui/ConfirmDialog';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { keepLateDocument } from '../../documents';
import { needsSynchronising, refreshedFromServer, type ClassYear } from '../../marks';
import type { ExportedResults } from './wantedResults';

/**
 * Makes a document of a class's data while the screen waits. Where they are not all on this phone the teacher is offered
 * to have them loaded, and it is tried once more; every other failure is told. Nothing where it was not made.
 */
export async function withFreshData(
  app: App,
  place: ClassYear,
  otherFailure: (failure: unknown) => string,
  work: () => Promise<ExportedResults>,
  title?: string,
): Promise<ExportedResults | undefined> {
  const { navigator } = app;
  const late = ({ file, after }: ExportedResults) => keepLateDocument(app, file, after);
  for (let retried = false; ; retried = true)
    try {
      return await runWithProgress(navigator, work, { title, late });
    } catch (failure) {
      const curable = failure instanceof AppError && failure.code === needsSynchronising;
      if (curable && !retried && (await offerSyncAndRetry(app, place, failure.message))) continue;
      if (!curable || retried)
        navigator.showTimedMessage(failure instanceof AppError ? failure.message : otherFailure(failure));
      return undefined;
    }
}

/** True once the class's marks and pupils are up to date here. */
async function offerSyncAndRetry(app: App, place: ClassYear, reason: string): Promise<boolean> {
  const question = {
    title: 'Document pas encore disponible',
    text: <span data-testid="motif_donnees_non_fiables">{frenchSpaces(reason)}</span>,
    ...{ no: 'Fermer', yes: 'Actualiser les données', testId: 'action_donnees_non_fiables' },
  };
  if (!(await confirm(app.navigator, question))) return false;
  app.api.around.probe.forgetBackendProbe(); // the network may have come back since
  const updated = await runWithProgress(app.navigator, async () => {
    await app.sync.hasNoUnsyncedChanges();
    return refreshedFromServer(app, place);
  });
  if (updated === false)
    app.navigator.showTimedMessage(
      "Les données n'ont pas pu être mises à jour pour le moment. Réessayez avec une connexion.",
    );
  return updated === true;
}
