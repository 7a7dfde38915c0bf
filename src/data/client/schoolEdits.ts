import { apiPath } from '../../api/apiPath';
import { changeClassLocally } from '../mainStore/schoolEdits';
import type { ClassFields } from '../records';
import { failureText, type ApiClient } from './apiClient';
import type { PupilPlace } from './pupilEdits';

/** The level of a class is never changed here. */
export const updateClass = (
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  { nom = null, annee_scolaire = null, baremes_personnalises }: Omit<ClassFields, 'niveau'>,
): Promise<void> =>
  client.writeLocalFirst(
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
