import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { isJsonMap, mapIn, type JsonMap } from '../../../data/json';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import type { RecordReader, StoredRecord } from '../../../data/moduleRecords/recordReader';
import { applyCorrections } from '../model/applyCorrections';
import { mergeCorrections, type SheetCorrections } from '../model/corrections';
import { disputedCells, disputedCode } from '../model/disputes';
import type { SheetSource } from '../model/generation';
import type { LessonSheet } from '../model/sheet';
import { administratorDevice, documentMark } from './documentMark';

/** A sheet that a module keeps among its records, as the teacher corrected it; `unsaved`: what is not kept there yet. */
export const readPhoneSheet = async (
  store: RecordStore,
  recordId: string,
  unsaved?: SheetCorrections,
): Promise<LessonSheet> => (await readVersions(store, recordId, unsaved)).fiche;

/** `origine`: as it was made, where it was corrected since by `modifications`. */
async function readVersions(
  store: RecordStore,
  recordId: string,
  unsaved: SheetCorrections = {},
): Promise<{ fiche: LessonSheet; origine?: JsonMap; modifications?: JsonMap }> {
  const { contenu, modifications } = (await findSheet(store, store, recordId)).donnees;
  if (!isJsonMap(contenu)) throw notFound(store);
  const corrections = mergeCorrections(mapIn(modifications), unsaved);
  if (Object.keys(corrections).length === 0) return { fiche: contenu };
  return { fiche: applyCorrections(contenu, corrections), origine: contenu, modifications: corrections };
}

/**
 * Adds corrections to those that are kept beside the sheet; the sheet itself stays as it was made. One that was withdrawn
 * while the teacher corrected it comes back.
 */
const correctPhoneSheet = (store: RecordStore, recordId: string, later: SheetCorrections): Promise<void> =>
  store.edit(async (records) => {
    const { donnees } = await findSheet(store, records, recordId, true);
    const kept = mapIn(donnees['modifications']);
    if (disputedCells(mapIn(donnees['contenu']), kept, later).length > 0)
      throw new AppError('Un autre téléphone a corrigé la même case de cette fiche.', disputedCode);
    const validee = 'validee' in donnees && { validee: false }; // until its PDF is made anew
    const modifications = mergeCorrections(kept, later);
    await records.updateRecord(recordId, { ...donnees, ...validee, modifications }, false);
  });

const validatePhoneSheet = (store: RecordStore, recordId: string): Promise<void> =>
  store.edit(async (records) => {
    const { donnees } = await findSheet(store, records, recordId);
    await records.updateRecord(recordId, { ...donnees, validee: true });
  });

interface PhoneSheet {
  readonly store: RecordStore;
  readonly recordId: string;
  readonly onSaved?: () => void;
  /** The backend keeps the sheet too, and is told that it was validated. */
  readonly validates?: true;
}

/** For the screen of a sheet: one that a module keeps. It is read, corrected and printed without network. */
export const phoneSheet = (app: App, { store, recordId, onSaved, validates }: PhoneSheet): SheetSource => ({
  load: async () => {
    app.service(administratorDevice)(); // known by the time that a file is made
    return { status: 'SUCCESS', data: { ...(await readVersions(store, recordId)), fiche_id: recordId } };
  },
  save: async (corrections) => {
    await correctPhoneSheet(store, recordId, corrections);
    onSaved?.();
  },
  ...(validates && { onValidated: () => validatePhoneSheet(store, recordId) }),
  makeFile: async (format, sheet) => {
    const { classroom_id } = await findSheet(store, store, recordId, true);
    const mark = await documentMark(app, classroom_id);
    return app.documents.build(format === 'PDF' ? 'sheetPdf' : 'sheetDocx', { sheet, mark });
  },
});

async function findSheet(
  store: RecordStore,
  records: RecordReader,
  id: string,
  alsoWithdrawn = false,
): Promise<StoredRecord> {
  const record = await records.getRecord(id);
  if (record?.type !== 'fiche' || (record.supprime && !alsoWithdrawn)) throw notFound(store);
  return record;
}

const notFound = ({ module }: RecordStore): AppError =>
  new AppError(module.path === 'remediation' ? 'fiche PNAPAS introuvable' : 'Fiche introuvable');
