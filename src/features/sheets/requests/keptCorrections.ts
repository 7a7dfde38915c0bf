import type { App } from '../../../app';
import { BegunWork } from '../../../data/begunWork';
import type { Platform } from '../../../platform/platform';
import { isAccepted } from '../model/generation';
import { storedSheet } from './storedSheet';

export const keptPrefix = 'fiche_corrections_';
/** What the teacher corrected in a sheet while it could not be saved. */
export const keptCorrections = (platform: Platform, sheetId: string): BegunWork =>
  new BegunWork(platform, keptPrefix + sheetId);

/** Sheets that are open, which save themselves, and those whose kept corrections are leaving, by their identifiers. */
export const sheetsInUse = () => {
  const open: string[] = [];
  return {
    leaving: new Map<string, Promise<string | undefined>>(),
    isOpen: (id: string): boolean => open.includes(id),
    /** Answers what tells that it is closed. */
    open(id: string): () => void {
      open.push(id);
      return () => void open.splice(open.indexOf(id), 1);
    },
  };
};

/**
 * Before a sheet is shown or put on paper: saves what an earlier opening had to keep on the phone. Answers what to tell
 * where that still waits: for the network, or for the teacher, where another phone has written in the same cells since.
 */
export async function saveKeptCorrections(app: App, sheetId: string): Promise<string | undefined> {
  if (!keptCorrections(app.platform, sheetId).read()) return undefined;
  const { leaving } = app.service(sheetsInUse);
  const saving = leaving.get(sheetId) ?? save(app, sheetId).finally(() => leaving.delete(sheetId));
  leaving.set(sheetId, saving);
  return saving;
}

async function save(app: App, sheetId: string): Promise<string | undefined> {
  const { SheetWork } = await import('../screen/SheetWork');
  const source = storedSheet(app, sheetId);
  const answer = await source.load({}).catch(() => undefined); // told by whoever shows the sheet
  if (!answer || !isAccepted(answer)) return correctionsWaitText;
  const work = new SheetWork(app, source, answer);
  let isDisputed = false;
  work.chooseTexts = () => {
    isDisputed = true;
    return Promise.resolve(undefined);
  };
  if (!(await work.saveCorrectionsIfNeeded())) return isDisputed ? correctionsDisputedText : correctionsWaitText;
  work.forgetTyped(); // also what no longer fits the sheet
  return undefined;
}

export const correctionsWaitText =
  "Vos corrections gardées sur ce téléphone n'y sont pas encore : elles s'y ajouteront avec le réseau.";
const correctionsDisputedText =
  "Vos corrections gardées sur ce téléphone n'y sont pas : un autre téléphone a corrigé les mêmes cases. Touchez « Modifier » pour choisir.";
