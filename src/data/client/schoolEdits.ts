import { apiPath } from '../../api/apiPath';
import { UnreadableAnswerError } from '../../core/errors';
import type { Level } from '../../core/levels';
import { normaliseStyledLetters, normaliseStyledLettersOrNull } from '../../core/plainLetters';
import { isJsonMap } from '../json';
import { storedRecord } from '../mainStore/edits';
import { keyOf } from '../mainStore/queue';
import {
  changeClassLocally,
  changeSchoolLocally,
  classes,
  createClassLocally,
  createSchoolLocally,
  schools,
  withdrawLocally,
} from '../mainStore/schoolEdits';
import type { ClassFields, ClassRecord, SchoolRecord } from '../records';
import { failureText, type ApiClient } from './apiClient';
import { withDoubles, type Doubles, type PupilPlace } from './pupilEdits';
import { changeThere } from './schoolData';
import { loadTrash } from './trash';

export interface NewSchool {
  readonly nom: string;
  readonly annee_scolaire: string;
}
export interface NewClass extends NewSchool {
  readonly niveau: Level;
}

/** What the phone never asks the teacher for; null leaves what the backend has. */
const unasked = { code_ecole: null, localite: null };

/** Gives the new school as stored. */
export function createSchool(client: ApiClient, given: NewSchool): Promise<SchoolRecord> {
  const fields = { nom: normaliseStyledLetters(given.nom), annee_scolaire: given.annee_scolaire, ...unasked };
  return client.writeLocalFirst(
    { scope: 'ecoles' },
    async () => {
      const body = { device_id: await client.around.identity(), ...fields };
      const { ecole } = await client.post('/schools', body, failureText("La création de l'école"));
      if (!isJsonMap(ecole)) throw new UnreadableAnswerError('ecole is missing');
      return ecole as SchoolRecord;
    },
    async (store) => storedRecord(store, schools, await createSchoolLocally(store, fields)),
  );
}

/** What is not given stays as it is. */
export function updateSchool(client: ApiClient, schoolId: string, given: Partial<NewSchool>): Promise<void> {
  const { nom = null, annee_scolaire = null } = given;
  const fields = { nom: normaliseStyledLettersOrNull(nom), annee_scolaire, ...unasked };
  return client.writeLocalFirst(
    { scope: `ecole:${schoolId}`, record: keyOf.school(schoolId) },
    async () => {
      await client.post(apiPath`/schools/${schoolId}`, fields, failureText("La modification de l'école"));
    },
    (store) => changeSchoolLocally(store, schoolId, fields),
  );
}

/** Gives the new class as stored, without pupils. */
export const createClass = (
  client: ApiClient,
  schoolId: string,
  { nom, niveau, annee_scolaire }: NewClass,
): Promise<ClassRecord> =>
  client.writeLocalFirst(
    { scope: `ecole:${schoolId}` },
    async () => {
      const path = apiPath`/schools/${schoolId}/classes`;
      const { classe } = await client.post(
        path,
        { nom, niveau, annee_scolaire },
        failureText('La création de la classe'),
      );
      if (!isJsonMap(classe)) throw new UnreadableAnswerError('classe is missing');
      return classe as ClassRecord;
    },
    async (store) =>
      storedRecord(store, classes, await createClassLocally(store, schoolId, { nom, niveau, annee_scolaire })),
  );

/** The level of a class is never changed here. */
export const updateClass = (
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  { nom = null, annee_scolaire = null, baremes_personnalises }: Omit<ClassFields, 'niveau'>,
): Promise<void> =>
  client.writeLocalFirst(
    { scope: `ecole:${schoolId}`, record: keyOf.class(classId) },
    async () => {
      const fields = { nom, niveau: null, annee_scolaire, ...(baremes_personnalises && { baremes_personnalises }) };
      await client.post(
        apiPath`/schools/${schoolId}/classes/${classId}`,
        fields,
        failureText('La modification de la classe'),
      );
    },
    (store) => changeClassLocally(store, schoolId, classId, { nom, annee_scolaire, baremes_personnalises }),
  );

// A school or class goes to the trash, and comes back, with all that is in it. The backend does that alone, so nothing may
// wait to be sent.

export async function archiveSchool(client: ApiClient, schoolId: string, doubles?: Doubles): Promise<void> {
  await changeThere(
    client,
    apiPath`/schools/${schoolId}/archiver`,
    withDoubles(doubles),
    failureText("La suppression de l'école"),
  );
  await forget(client, { schoolId });
}

export async function archiveClass(
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  doubles?: Doubles,
): Promise<void> {
  const path = apiPath`/schools/${schoolId}/classes/${classId}/archiver`;
  await changeThere(client, path, withDoubles(doubles), failureText('La suppression de la classe'));
  await forget(client, { schoolId, classId });
}

/** The phone has it again after the next load. */
export async function restoreSchool(client: ApiClient, schoolId: string): Promise<void> {
  await changeThere(client, apiPath`/schools/${schoolId}/restaurer`, {}, failureText("La restauration de l'école"));
}
export async function restoreClass(client: ApiClient, { schoolId, classId }: PupilPlace): Promise<void> {
  const path = apiPath`/schools/${schoolId}/classes/${classId}/restaurer`;
  await changeThere(client, path, {}, failureText('La restauration de la classe'));
}

/** The next load would take it off the phone too, and into the trash, but the network may be gone by then. */
async function forget(client: ApiClient, place: { schoolId: string; classId?: string }): Promise<void> {
  const store = await client.getMainStore();
  if (!store) return;
  await withdrawLocally(store, place);
  void loadTrash(client).catch(console.warn);
}
