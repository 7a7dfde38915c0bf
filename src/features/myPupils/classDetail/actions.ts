import type { App } from '../../../app';
import type { PupilRecord } from '../../../data/records';
import type { ClassEntry } from '../../schools';

// What a teacher does with the pupils of a class, from any screen. Fetched at the first tap, dialogs and all, so that the
// class opens without it.

const ofPupils = () => import('./pupilActions');
const ofLists = () => import('./importList');

/** For a new one. */
export const openPupilForm = async (app: App, entry: ClassEntry): Promise<void> =>
  (await ofPupils()).openPupilForm(app, entry);
/** What can be done with a pupil of the list. */
export const showPupilActions = async (app: App, entry: ClassEntry, pupil: PupilRecord): Promise<void> =>
  (await ofPupils()).showPupilActions(app, entry, pupil);

/** Takes the pupils of a spreadsheet into the class, once the teacher has seen how many they are. */
export const importClassList = async (app: App, entry: ClassEntry): Promise<void> =>
  (await ofLists()).importClassList(app, entry);
/** Fetches the empty spreadsheet of the class and hands it to the phone. */
export const openImportTemplate = async (app: App, entry: ClassEntry): Promise<void> =>
  (await ofLists()).openImportTemplate(app, entry);
