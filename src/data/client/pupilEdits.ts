/*
 * Adds, changes, trashes and restores pupils, each through `writeLocalFirst` under the scope of
 * the school. Edits of a known pupil also carry that pupil's key, while a new one has none to give
 * yet. Trashing and restoring are one operation with a flag, and a trashed double can name the
 * pupil that stays. The helper that writes such pairs into a body also serves schools and classes.
 */
import { apiPath } from '../../api/apiPath';
import { isJsonMap } from '../json';
import { keepFields, storedRecord } from '../mainStore/edits';
import { changePupilLocally, createPupilLocally, pupils, setPupilActiveLocally } from '../mainStore/pupilEdits';
import { keyOf } from '../mainStore/queue';
import { pupilFields, type PupilFields, type PupilRecord } from '../records';
import { failureText, type ApiClient } from './apiClient';

// Each edit has two roads: the phone's store, and a request where the store cannot be opened.

export interface PupilPlace {
  readonly schoolId: string;
  readonly classId: string;
}

/** Classes and pupils that were there twice, each with the one that stays: what goes carries them, for the other phones. */
export type Doubles = ReadonlyMap<string, string>;
/**
 * A missing or empty map adds no `doublons` key at all. A map from p2 to p1 gives `{ doublons: {
 * p2: 'p1' } }`: the one that goes is the key, the one that stays the value.
 */
export const withDoubles = (doubles: Doubles | undefined): { readonly doublons?: Readonly<Record<string, string>> } =>
  doubles?.size ? { doublons: Object.fromEntries(doubles) } : {};

/** Gives the new pupil as stored. */
export const addPupil = (
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  fields: PupilFields,
): Promise<PupilRecord> =>
  client.writeLocalFirst(
    { scope: `ecole:${schoolId}` },
    async () => {
      // The empty names come first so that entered ones replace them: with a first name alone,
      // `nom` is still sent, as an empty text.
      const body = { school_id: schoolId, nom: '', prenoms: '', ...keepFields(fields, pupilFields) };
      const { eleve } = await client.post(
        apiPath`/classes/${classId}/students`,
        body,
        failureText("La création de l'élève"),
      );
      // An answer without a pupil in it is no failure here: the caller then gets the body that was
      // sent.
      return (isJsonMap(eleve) ? eleve : body) as PupilRecord;
    },
    async (store) => storedRecord(store, pupils, await createPupilLocally(store, schoolId, classId, fields)),
  );

export const updatePupil = (
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  pupilId: string,
  fields: PupilFields,
): Promise<void> =>
  client.writeLocalFirst(
    { scope: `ecole:${schoolId}`, record: keyOf.pupil(pupilId) },
    async () => {
      const names = Object.keys(pupilFields) as (keyof PupilFields)[];
      // The request carries every name in `pupilFields`, with null for what was not given, so a
      // change of `nom` alone sends `nom` and nulls. The store function gets `fields` as they
      // came.
      const every = Object.fromEntries(names.map((name) => [name, fields[name] ?? null]));
      const path = apiPath`/classes/${classId}/students/${pupilId}`;
      await client.post(path, { school_id: schoolId, ...every }, failureText("La modification de l'élève"));
    },
    (store) => changePupilLocally(store, schoolId, classId, pupilId, fields),
  );

/** Into the trash. `kept`: whose double it was. */
export const archivePupil = (client: ApiClient, place: PupilPlace, pupilId: string, kept?: string): Promise<void> =>
  setPupilActive(client, place, pupilId, false, withDoubles(kept ? new Map([[pupilId, kept]]) : undefined));

/** Out of the trash. */
export const restorePupil = (client: ApiClient, place: PupilPlace, pupilId: string): Promise<void> =>
  setPupilActive(client, place, pupilId, true);

/**
 * The flag decides the path, the failure text and the state in the store, so both roads agree.
 * `doubles` stays empty on a restoration, since only `archivePupil` passes any.
 */
const setPupilActive = (
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  pupilId: string,
  active: boolean,
  doubles: ReturnType<typeof withDoubles> = {},
): Promise<void> =>
  client.writeLocalFirst(
    { scope: `ecole:${schoolId}`, record: keyOf.pupil(pupilId) },
    async () => {
      const path = active
        ? apiPath`/classes/${classId}/students/${pupilId}/restaurer`
        : apiPath`/classes/${classId}/students/${pupilId}/archiver`;
      const refused = failureText(active ? "La restauration de l'élève" : "La suppression de l'élève");
      // The same `doubles` go into this body and to the store function below, so that the pair is
      // not lost on either road.
      await client.post(path, { school_id: schoolId, ...doubles }, refused);
    },
    (store) => setPupilActiveLocally(store, schoolId, classId, pupilId, active, doubles),
  );
