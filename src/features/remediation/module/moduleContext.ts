import type { Notifier } from '../../../core/notifier';
import type { PrimaryLevel } from '../../../core/levels';
import type { JsonMap } from '../../../data/json';
import type { ClassPlace } from '../../../data/moduleRecords/moduleRecords';
import type { RecordEdits } from '../../../data/moduleRecords/recordEdits';
import type { RecordReader } from '../../../data/moduleRecords/recordReader';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import type { PupilRecord } from '../../../data/records';
import type { PnapasGuide } from '../guides/guide';
import type { ModuleRecord, RecordContents, RecordKind } from './contents';
import type { RemediationPath } from './paths';

export interface ClassPupil {
  readonly id: string;
  readonly name: string;
  readonly record: PupilRecord;
}

/** The module of one class before its guide is read, which takes a slow phone longer than all the rest. */
export interface ModuleClass {
  /** Reads the records; inside `editRecords`, those of its transaction. */
  readonly records: RecordReader;
  readonly store: RecordStore;
  /** Counts what was written or received: screens read again when it changes. */
  readonly changes: Notifier<number>;
  readonly place: ClassPlace;
  readonly level: PrimaryLevel;
  readonly path: RemediationPath;
  readonly className: string;
  readonly schoolName: string;
  readonly schoolYear: string;
  /** In the order of the class list; one array for all screens of the module, which `readPupils` fills. */
  readonly pupils: ClassPupil[];
}
/** The module, opened for one class: every screen and every operation of it is given this. */
export interface ModuleContext extends ModuleClass {
  readonly guide: PnapasGuide;
}
/** The same inside a transaction. */
export type Editing<Context extends ModuleClass> = Omit<Context, 'records'> & { readonly records: RecordEdits };
export type ModuleEditing = Editing<ModuleContext>;

export const isCpSupport = ({ path }: Pick<ModuleClass, 'path'>): boolean => path === 'soutien_cp';

/**
 * Everything that `work` writes is kept together, or nothing of it. It must use the context that it is given: the one
 * outside waits for the transaction to end.
 */
export async function editRecords<T, Context extends ModuleClass>(
  context: Context,
  work: (editing: Editing<Context>) => Promise<T>,
): Promise<T> {
  const result = await context.store.edit((records) => work({ ...context, records }));
  tellChange(context);
  return result;
}
/** Has every open screen read again, after records came or went by another way than `editRecords`. */
export const tellChange = ({ changes }: Pick<ModuleContext, 'changes'>): void => {
  changes.value++;
};

/** Of the whole class or of one pupil; the oldest first, without those that were deleted. */
export const listRecords = <Kind extends RecordKind>(
  { records, place }: Pick<ModuleContext, 'records' | 'place'>,
  type: Kind,
  pupilId?: string,
): Promise<readonly ModuleRecord<Kind>[]> =>
  records.listClassRecords(place.classroom_id, type, pupilId) as Promise<ModuleRecord<Kind>[]>;

export interface NewModuleRecord<Kind extends RecordKind> {
  readonly type: Kind;
  readonly donnees: RecordContents[Kind];
  readonly pupilId?: string;
  /** The record that this one corrects. */
  readonly replaces?: string | undefined;
  /** The name of a document that there is only once, whichever phone makes it. */
  readonly only?: string | undefined;
}
/** For the class of the context, made from its guide. */
export const createRecord = <Kind extends RecordKind>(
  { records, place, guide }: ModuleEditing,
  { type, donnees, pupilId, replaces, only }: NewModuleRecord<Kind>,
): Promise<ModuleRecord<Kind>> => {
  const record = { ...place, type, donnees: donnees as JsonMap, ressource_version: guide.version };
  const created = only
    ? records.createOnly(only, record)
    : records.createRecord({ ...record, student_id: pupilId, remplace_id: replaces });
  return created as Promise<ModuleRecord<Kind>>;
};

/** Replaces the whole content of a record that may be changed; `deleted` withdraws it or brings it back. */
export const updateRecord = <Kind extends RecordKind>(
  { records }: Pick<ModuleEditing, 'records'>,
  id: string,
  donnees: ModuleRecord<Kind>['donnees'],
  deleted?: boolean,
): Promise<ModuleRecord<Kind>> => records.updateRecord(id, donnees as JsonMap, deleted) as Promise<ModuleRecord<Kind>>;
