/*
 * Fetches every school, writes them into one JSON file in memory and hands it over. Any failure on
 * the way ends in a message, and no file is made.
 */
import type { App } from '../../app';
import { localMomentText } from '../../core/days';
import { isConnectionFailure, networkErrorMessage } from '../../core/failureMessages';
import { fetchSchool, fetchSchools } from '../../data/client/schoolData';
import { myDocuments } from '../../documents/myDocuments';
import type { PickedFile } from '../../platform/platform';
import type { useRoute } from '../../ui/navigator';
import { showFileCreatedSheet } from '../documents';

/** A copy of all schools, classes and pupils as the backend has them, in one file for the teacher. */
export async function exportMyData(app: App, screen: ReturnType<typeof useRoute>): Promise<void> {
  const { messages } = app.navigator;
  const preparing = "Préparation de l'export…";
  screen.showTimedMessage(preparing);
  let file: PickedFile;
  try {
    file = await exportFile(app);
  } catch (failure) {
    console.warn(failure);
    screen.showTimedMessage(
      isConnectionFailure(failure)
        ? "Échec de l'export. Vérifiez votre connexion."
        : `Échec de l'export. ${networkErrorMessage(failure)}`,
    );
    return;
  }
  // Only its own message is ended early; another one that has taken its place meanwhile keeps its
  // time.
  if (messages.current.value?.text === preparing) messages.next(); // else it lies over « Ouvrir »
  // A teacher who has left the screen gets no sheet over what they are doing now; the file goes
  // straight to the downloads.
  if (app.navigator.isOpen(screen.id)) await showFileCreatedSheet(app, file);
  else await app.service(myDocuments).copyToDownloads(file.name, file.bytes);
}

async function exportFile({ api, platform }: App): Promise<PickedFile> {
  // The list gives only the ids to ask for. Promise.all keeps its order and fails as soon as one
  // school fails, so an export never lacks a school unnoticed.
  const schools = await fetchSchools(api);
  const content = {
    app: 'Le Marelune',
    date_export: localMomentText(platform.clock.now()),
    ecoles: await Promise.all(schools.map(({ school_id }) => fetchSchool(api, school_id))),
  };
  return { name: 'marelune_export.json', bytes: new TextEncoder().encode(JSON.stringify(content)) };
}
