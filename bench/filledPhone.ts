import { App } from '../src/app';
import { openDatabases } from '../src/data/browserDatabases';
import { saveClassMarks, saveSchoolSnapshot } from '../src/data/mainStore/downloads';
import { storedTexts } from '../src/data/storedTexts';
import type { MainStore } from '../src/data/mainStore/mainStore';
import { subjectTotalsFor } from '../src/core/evaluations';
import { browserPlatform } from '../src/platform/browser/browserPlatform';

export const year = '2026-2027';
export const school = 'SCH-1';
const totals = subjectTotalsFor('CM2', 'Composition 1')!;

/** The application's services in the page of a figure, with the backend of the bench. */
export async function startServices(): Promise<{ app: App; store: MainStore }> {
  const documents = { build: () => Promise.reject(new Error('no documents here')), prepare: () => {} };
  const databases = openDatabases();
  const app = new App({
    platform: await browserPlatform(storedTexts(databases)),
    databases,
    documents,
    backendUrl: `${location.origin}/api`,
  });
  return { app, store: (await app.api.getMainStore())! };
}

/** A school of ten classes with 70 pupils each, as the backend sends it. */
export async function fillWithPupils(store: MainStore): Promise<void> {
  const classes = Array.from({ length: 10 }, (_, number) => ({
    classroom_id: `CLS-${number}`,
    nom: `CM2 ${number}`,
    niveau: 'CM2',
    annee_scolaire: year,
    eleves: Array.from({ length: 70 }, (__, pupil) => ({
      student_id: pupilId(number, pupil),
      nom: 'KOUASSI',
      prenoms: `Aya ${pupil}`,
    })),
  }));
  await saveSchoolSnapshot(store, { school_id: school, nom: 'EPP Bouaké', classes }, store.beginDownload());
}

/** The marks of a class and year: one for each pupil, subject and evaluation. */
export async function saveMarks(
  store: MainStore,
  schoolClass: number,
  evaluations: readonly string[],
): Promise<number> {
  const notes = evaluations.flatMap((type_evaluation) =>
    Object.entries(totals).flatMap(([discipline, bareme]) =>
      Array.from({ length: 70 }, (_, pupil) => ({
        student_id: pupilId(schoolClass, pupil),
        annee_scolaire: year,
        type_evaluation,
        discipline,
        note_obtenue: pupil % 10,
        bareme,
        niveau: 'CM2',
      })),
    ),
  );
  await saveClassMarks(store, `CLS-${schoolClass}`, year, { notes }, store.beginDownload());
  return notes.length;
}

export const pupilId = (schoolClass: number, pupil: number) => `STU-${schoolClass}-${pupil}`;
