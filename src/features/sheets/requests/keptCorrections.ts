import type { App } from '../../../app';
import { BegunWork } from '../../../data/begunWork';
import type { Platform } from '../../../platform/platform';
import { isAccepted } from '../model/generation';
import { storedSheet } from './storedSheet';

/** What the teacher corrected in a sheet while it could not be saved. */
export const keptCorrections = (platform: Platform, sheetId: string): BegunWork =>
  new BegunWork(platform, `fiche_corrections_${sheetId}`);

/**
 * Before a sheet is shown or put on paper: saves what an earlier opening had to keep on the phone. False while that waits
 * for the network.
 */
export async function saveKeptCorrections(app: App, sheetId: string): Promise<boolean> {
  if (!keptCorrections(app.platform, sheetId).read()) return true;
  const { SheetWork } = await import('../screen/SheetWork');
  const source = storedSheet(app, sheetId);
  const answer = await source.load({}).catch(() => undefined); // told by whoever shows the sheet
  if (!answer || !isAccepted(answer)) return false;
  const work = new SheetWork(app, source, answer);
  if (!(await work.saveCorrectionsIfNeeded())) return false;
  work.forgetTyped(); // also what no longer fits the sheet
  return true;
}

export const correctionsWaitText =
  "Vos corrections gardées sur ce téléphone n'y sont pas encore : elles s'y ajouteront avec le réseau.";
