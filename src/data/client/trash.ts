import { apiPath } from '../../api/apiPath';
import { UnreadableAnswerError } from '../../core/errors';
import { isJsonMap, mapsIn, type JsonMap } from '../json';
import { storeTrashedPupils } from '../mainStore/downloads';
import { cachedAnswer, storeCachedAnswer } from '../mainStore/keptAnswers';
import { ownRows } from '../mainStore/layOver';
import type { MainStore } from '../mainStore/mainStore';
import { listTrashedPupilsLocal, type TrashedPupil } from '../mainStore/reading';
import type { ClassRecord, SchoolRecord } from '../records';
import { failureText, type ApiClient, type LoadResult } from './apiClient';

/** What the teacher has put away. A pupil of a class in the trash comes back with it, and is not listed by itself. */
export interface TrashContents {
  readonly ecoles: readonly SchoolRecord[];
  readonly classes: readonly TrashedClass[];
  readonly eleves: readonly TrashedPupil[];
  /** Lesson sheets. */
  readonly fiches: readonly TrashedSheet[];
}
export interface TrashedClass extends ClassRecord {
  nom_ecole?: string | null;
  /** What is in it: not every backend tells. */
  nb_eleves?: number;
  nb_notes?: number;
}
export interface TrashedSheet extends JsonMap {
  fiche_id?: string;
  position?: unknown;
  seance?: unknown;
  niveau?: string | null;
  discipline?: string | null;
}

const keptAs = 'corbeille';

/** `fromPhone`: as the phone knows it, without asking the backend. */
export const loadTrash = (client: ApiClient, { fromPhone = false } = {}): Promise<LoadResult<TrashContents>> =>
  client.readThrough<TrashContents>({
    offlineOnly: fromPhone,
    async fetch() {
      const path = apiPath`/corbeille?device_id=${await client.around.identity()}`;
      const { corbeille } = await client.get(path, failureText('Le chargement de la corbeille'));
      if (!isJsonMap(corbeille)) throw new UnreadableAnswerError('corbeille is missing');
      return contentsOf(corbeille);
    },
    async save(store, contents, begun) {
      await storeCachedAnswer(store, keptAs, contents, begun);
      await storeTrashedPupils(store, contents.eleves, begun);
    },
    async readLocal(store) {
      const kept = await cachedAnswer(store, keptAs);
      return [await withOwnPupils(store, kept?.[0]), kept?.[1]];
    },
    reread: async (store) => withOwnPupils(store, (await cachedAnswer(store, keptAs))?.[0]),
    async layOver(store, contents, begun) {
      const own = new Set((await ownRows(store, begun)).pupils.map(({ id }) => id));
      const isOwn = ({ student_id }: TrashedPupil) => own.has(student_id);
      const here = await listTrashedPupilsLocal(store);
      return { ...contents, eleves: [...contents.eleves.filter((pupil) => !isOwn(pupil)), ...here.filter(isOwn)] };
    },
  });

/** The phone knows best which pupils are away: some were put there, or taken back, without network. */
const withOwnPupils = async (store: MainStore, kept: JsonMap = {}): Promise<TrashContents> => ({
  ...contentsOf(kept),
  eleves: await listTrashedPupilsLocal(store),
});

const listOf = <T extends JsonMap>(value: unknown) => mapsIn(value) as T[];
const contentsOf = ({ ecoles, classes, eleves, fiches }: JsonMap): TrashContents => ({
  ecoles: listOf<SchoolRecord>(ecoles),
  classes: listOf<TrashedClass>(classes),
  eleves: listOf<TrashedPupil>(eleves),
  fiches: listOf<TrashedSheet>(fiches),
});

/** Out of the trash, into the teacher's sheets. */
export async function restoreSheet(client: ApiClient, sheetId: string): Promise<void> {
  const body = { device_id: await client.around.identity() };
  await client.post(apiPath`/fiches/${sheetId}/restaurer`, body, failureText('La restauration de la fiche'));
}
