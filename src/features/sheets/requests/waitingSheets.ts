import type { App } from '../../../app';
import { withTimeLimit } from '../../../core/timeLimit';
import { sessionText, sheetList, type ListedSheet } from '../../sheetCopies';
import { keptCorrections, keptPrefix, saveKeptCorrections, sheetsInUse } from './keptCorrections';

/**
 * The sheets whose corrections only this phone has, as far as it knows. Those of a sheet that the account no longer shows
 * stay here, and nobody waits for them; sheets of remediation leave with their records.
 */
export const waitingSheets = (app: App): readonly (ListedSheet & { readonly id: string })[] =>
  (app.service(sheetList).state.value.sheets ?? []).flatMap((sheet) => {
    const { id } = sheet;
    return id && keptCorrections(app.platform, id).read() ? { ...sheet, id } : [];
  });

/** From now on they leave without being opened: at once, and when the network or the account is back. */
export function startSendingSheets(app: App): void {
  const send = () => void sendKeptSheets(app).catch(console.warn);
  app.platform.network.onChange((connected) => connected && send());
  app.navigator.accountIsBack.add(send);
  send();
}

/** Sends them, and names those that could not leave. */
export async function sendAndNameSheets(app: App): Promise<string[]> {
  await withTimeLimit(app.platform.clock, patience, () => sendKeptSheets(app)).catch(() => {}); // what is left tells it
  return waitingSheets(app).map((sheet) => `fiche « ${sheetName(sheet)} »`);
}
/** Seconds: it goes on behind whoever was told that something is left. */
const patience = 30;

/** `Les nombres de 0 à 99 · Séance 1/2` */
export const sheetName = ({ fullTitle, entry }: ListedSheet): string =>
  [fullTitle, sessionText(entry)].filter(Boolean).join(' · ');

async function sendKeptSheets(app: App): Promise<void> {
  if (app.platform.preferences.keys(keptPrefix).length === 0) return;
  const list = app.service(sheetList);
  await list.load(); // another phone may have deleted some
  const { offlineSince, failed } = list.state.value;
  if (offlineSince || failed) return;
  const { isOpen } = app.service(sheetsInUse);
  for (const { id } of waitingSheets(app)) if (!isOpen(id)) await saveKeptCorrections(app, id);
  await list.refresh();
}
