/*
 * Takes each action from the tap to the message that closes it, leaving the work itself to
 * ReportEditing. Saving and finalising catch their failures and show them here. Correcting and
 * settling a conflict throw a RuleError with a readable text instead, for the caller or the dialog
 * that asked for the reason.
 */
import { monthAndYear } from '../../../core/days';
import { NoConnectionError, RuleError } from '../../../core/errors';
import { withDe } from '../../../core/frenchWords';
import { confirm } from '../../../ui/ConfirmDialog';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import { missingRequiredItems, countsToVerify } from '../content/completeness';
import { isReportFinalised } from '../store/loadResult';
import { directorErrorText } from '../../../api/directorApi';
import { showMissingItems } from './MissingItemsDialog';
import type { ReportEditing } from './reportEditing';

/** What the editor's buttons do: each asks, acts and tells. */

export async function saveReport(
  editing: ReportEditing,
  { showFailure, showTimedMessage }: RouteInside,
): Promise<void> {
  try {
    const { conflict, offline, error } = await editing.save();
    // Only the first case that applies is told. The conflict comes first, as it is the one that
    // needs a decision.
    if (conflict) showTimedMessage('Le rapport a changé sur le serveur : choisissez la version à garder.');
    else if (offline) showTimedMessage('Enregistré sur cet appareil. Envoi automatique au retour de la connexion.');
    else if (error) showTimedMessage(`Enregistré sur cet appareil ; le serveur a refusé : ${error}`);
    else showTimedMessage('Rapport enregistré.');
  } catch (failure) {
    showFailure(directorErrorText(failure));
  }
}

export async function finaliseReport(editing: ReportEditing, { navigator, showTimedMessage }: RouteInside) {
  const missing = missingRequiredItems(editing.content.value);
  // Missing items stop the finalisation before any question is asked. Counts to verify do not:
  // they are named in the question, which is then marked as dangerous.
  if (missing.length > 0) return showMissingItems(navigator, missing);
  const toVerify = countsToVerify(editing.content.value);
  const question = {
    title: 'Finaliser le rapport ?',
    text: [
      ...(toVerify.length > 0 ? [`À vérifier : ${toVerify.join(' ; ')}.`] : []),
      `Le rapport ${withDe(monthAndYear(editing.month))} ne pourra plus être modifié. Une correction créera une nouvelle version ; celle-ci restera conservée.`,
    ].join('\n\n'),
    danger: toVerify.length > 0,
    yes: 'Finaliser',
    testId: 'rm_confirmer_finaliser',
  };
  if (!(await confirm(navigator, question))) return;
  try {
    // The call can come back without the report being final, so the result is checked before
    // success is announced.
    const isFinal = isReportFinalised(await editing.finalise());
    showTimedMessage(isFinal ? 'Rapport finalisé.' : 'Rapport non finalisé : vérifiez le conflit ou la connexion.');
  } catch (failure) {
    const offline = 'La finalisation demande une connexion Internet. Le rapport reste enregistré sur cet appareil.';
    showTimedMessage(failure instanceof NoConnectionError ? offline : directorErrorText(failure));
  }
}

export const correctReport = (editing: ReportEditing, route: RouteInside): Promise<unknown> =>
  askReason(route, 'Corriger le rapport', async (reason) => {
    // Runs as the dialog's send. Throwing passes the failure on to the dialog and skips the
    // success message below.
    try {
      await editing.correct(reason);
    } catch (failure) {
      const offline = 'La correction demande une connexion Internet.';
      throw new RuleError(failure instanceof NoConnectionError ? offline : directorErrorText(failure));
    }
    route.showTimedMessage('Nouvelle version créée : la version finalisée reste conservée.');
  });

/** A final report is replaced only by a correction, which says why. */
export function keepMine(editing: ReportEditing, route: RouteInside): Promise<unknown> {
  const { conflict, serverReport } = editing.state.value.result;
  // The report that came with the conflict counts before the last known server report. With
  // neither, the report is not final and no reason is asked.
  const isFinal = (conflict?.rapport ?? serverReport)?.statut === 'FINALISE';
  // Serves both ways: the dialog calls it with the reason, the direct path with none.
  const keep = (reason?: string) => resolve(editing, route, true, reason);
  return isFinal ? askReason(route, 'Garder ma version', keep) : keep();
}
export const takeServers = (editing: ReportEditing, route: RouteInside): Promise<void> =>
  resolve(editing, route, false);

/**
 * Settles the conflict either way: true for mine keeps the director's version, false takes the
 * server's. The message comes only once that has succeeded.
 */
async function resolve(editing: ReportEditing, route: RouteInside, mine: boolean, reason?: string): Promise<void> {
  try {
    await editing.resolveConflict(mine, reason);
  } catch (failure) {
    throw new RuleError(directorErrorText(failure));
  }
  route.showTimedMessage("L'autre version reste dans « Rapports précédents et versions ».");
}

/**
 * Shared by a correction and by keeping one's version over a final report, since both replace a
 * finalised version and need a reason.
 */
const askReason = ({ navigator }: RouteInside, title: string, send: (reason: string) => Promise<unknown>) =>
  askText(navigator, {
    title,
    label: 'Motif de la correction (obligatoire)',
    confirm: 'Créer une nouvelle version',
    lines: 2,
    maxLength: 300,
    send,
  });
