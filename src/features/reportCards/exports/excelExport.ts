/*
 * Has the backend make an Excel table and returns its bytes. The request is put together first,
 * then changes that wait on this phone are sent, and the table is asked for when none is left,
 * since it would otherwise lack them. A lost connection becomes a message that points to the PDF;
 * other failures of the request pass through unchanged.
 */
import { apiPath } from '../../../api/apiPath';
import { fileIn } from '../../../api/files';
import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { monthOfEvaluation } from '../../../core/evaluations';
import { isConnectionFailure } from '../../../core/failureMessages';
import { hasPendingOperationFor } from '../../../data/mainStore/queue';
import type { ClassYear } from '../../marks';
import type { WantedResults } from './wantedResults';

/** A table for Excel comes from the backend, which must know everything that was entered here. */
export async function excelOfResults(
  app: App,
  place: ClassYear,
  wanted: WantedResults,
): Promise<Uint8Array<ArrayBuffer>> {
  const { api, sync } = app;
  // Made before the network is used, so that a kind without an Excel table fails at once.
  const order = requestOf(place, wanted);
  const store = await api.getMainStore();
  // A function, because the queue is asked twice: before sending and after it. Without a store
  // nothing counts as waiting.
  const isPending = async () => store !== undefined && hasPendingOperationFor(store.db, place);
  const reachable = await api.around.probe.isBackendReachable();
  if (reachable && (await isPending())) await sync.hasNoUnsyncedChanges();
  // Asked before `reachable` is judged: a phone that is offline with unsent marks is told about
  // these, not just about the connection.
  if (await isPending())
    throw new AppError(
      "Des modifications de ce téléphone ne sont pas encore sauvegardées sur le serveur : l'export Excel sera possible après la synchronisation. Le PDF et le Word sont disponibles.",
    );
  const withoutNetwork = () => new AppError('Ce format nécessite une connexion. Le PDF est disponible hors ligne.');
  if (!reachable) throw withoutNetwork();
  // The connection may still break after the probe has succeeded.
  const answer = await app.requests.sendForBytes('POST', order.path, order.body).catch((failure: unknown) => {
    throw isConnectionFailure(failure) ? withoutNetwork() : failure;
  });
  return fileIn(answer, order.refused);
}

function requestOf({ classId, schoolId, schoolYear }: ClassYear, wanted: WantedResults) {
  const body = { school_id: schoolId, annee_scolaire: schoolYear, format: 'XLSX' };
  // Without a chosen order `tri` is left out here, while an evaluation falls back to alphabetical.
  if (wanted.kind === 'synthese')
    return {
      path: apiPath`/classes/${classId}/export-releves`,
      body: { ...body, ...(wanted.order && { tri: wanted.order }) },
      refused: "L'export de la classe n'a pas abouti. Réessayez ; vérifiez votre connexion si le problème continue.",
    };
  // Leaves only the evaluation to the type checker; the documents of a single pupil end here.
  if (wanted.kind !== 'evaluation') throw new AppError('Format de document inconnu.');
  const { evaluation, order: tri = 'alphabetique' } = wanted;
  // A monthly composition has its own path and is told by its month; other evaluations are sent by
  // name.
  const mois = monthOfEvaluation(evaluation);
  return mois
    ? {
        path: apiPath`/classes/${classId}/composition-mensuelle/export`,
        body: { ...body, mois, tri },
        refused: "Échec de l'export de la composition mensuelle. Réessayez.",
      }
    : {
        path: apiPath`/classes/${classId}/resultats-evaluation/export`,
        body: { ...body, type_evaluation: evaluation, tri },
        refused: "Échec de l'export des résultats. Réessayez.",
      };
}
