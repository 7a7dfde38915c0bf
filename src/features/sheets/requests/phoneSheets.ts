import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { isJsonMap, mapIn } from '../../../data/json';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import type { RecordReader, StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { DocumentMark } from '../documents/printedSheet';
import { applyCorrections } from '../model/applyCorrections';
import { mergeCorrections, type SheetCorrections } from '../model/corrections';
import type { SheetSource } from '../model/generation';
import type { LessonSheet } from '../model/sheet';
import { administratorDevice, printedMark } from './printedMark';

/** A sheet that a module keeps among its records, as the teacher corrected it. */
export async function readPhoneSheet(store: RecordStore, recordId: string): Promise<LessonSheet> {
  const { contenu, modifications } = (await findSheet(store, store, recordId)).donnees;
  if (!isJsonMap(contenu)) throw notFound(store);
  return isJsonMap(modifications) ? applyCorrections(contenu, modifications) : contenu;
}

/** Adds corrections to those that are kept beside the sheet; the sheet itself stays as it was made. */
const correctPhoneSheet = (store: RecordStore, recordId: string, later: SheetCorrections): Promise<void> =>
  store.edit(async (records) => {
    const { donnees } = await findSheet(store, records, recordId);
    const kept = mapIn(donnees['modifications']);
    await records.updateRecord(recordId, { ...donnees, modifications: mergeCorrections(kept, later) });
  });

interface PhoneSheet {
  readonly store: RecordStore;
  readonly recordId: string;
  /** For the foot of its documents. */
  readonly mark: DocumentMark;
  readonly onSaved?: () => void;
}

/** For the screen of a sheet: one that a module keeps. It is read, corrected and printed without network. */
export const phoneSheet = (app: App, { store, recordId, mark, onSaved }: PhoneSheet): SheetSource => ({
  load: async () => {
    app.service(administratorDevice)(); // known by the time that a file is made
    return { status: 'SUCCESS', data: { fiche: await readPhoneSheet(store, recordId), fiche_id: recordId } };
  },
  save: async (corrections) => {
    await correctPhoneSheet(store, recordId, corrections);
    onSaved?.();
  },
  makeFile: (format, sheet) =>
    app.documents.build(format === 'PDF' ? 'sheetPdf' : 'sheetDocx', { sheet, mark: printedMark(app, mark) }),
});

async function findSheet(store: RecordStore, records: RecordReader, id: string): Promise<StoredRecord> {
  const record = await records.getRecord(id);
  if (record?.type !== 'fiche' || record.supprime) throw notFound(store);
  return record;
}

const notFound = ({ module }: RecordStore): AppError =>
  new AppError(module.path === 'remediation' ? 'fiche PNAPAS introuvable' : 'Fiche introuvable');
