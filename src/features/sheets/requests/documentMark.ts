import type { App } from '../../../app';
import { readPlaceNames } from '../../../data/mainStore/reading';
import { teacherProfile } from '../../../data/teacherProfile';
import type { DocumentMark } from '../documents/printedSheet';

/**
 * Whose a document of a class is, for its foot, from wherever it is opened. The makers' own phones leave it empty: their
 * sheets are for every school.
 */
export async function documentMark(app: App, classId: string): Promise<DocumentMark> {
  if (app.service(administratorDevice)()) return ['', '', ''];
  const store = await app.api.getMainStore();
  const { schoolName = '', schoolYear = '' } = (store && (await readPlaceNames(store, classId))) ?? {};
  return [schoolName, schoolYear, app.service(teacherProfile).currentTeacherProfile.value.fullName];
}

const storedKey = 'appareil_est_administrateur_v1';

/** Whether this is a phone of the makers, as far as is known: no document waits for the backend, which is asked once. */
export const administratorDevice = ({ requests, platform: { preferences } }: App) => {
  let asked = false;
  const ask = async () => {
    const { status, admin } = await requests.getJson('/appareil/statut');
    await preferences.setFlag(storedKey, status === 'SUCCESS' && admin === true);
  };
  return (): boolean => {
    if (!asked) {
      asked = true;
      void ask().catch(() => (asked = false));
    }
    return preferences.getFlag(storedKey) ?? false;
  };
};
