import type { App } from '../../app';
import type { Level } from '../../core/levels';
import type { ClassRecord } from '../../data/records';
import { routes } from '../../routes';
import type { EnteredClass } from './AddClassDialog';
import { activeClass } from './activeClass';
import type { ClassEntry } from './classEntries';

// What a teacher does with schools and classes, from any screen. Each asks, does it, tells how it went, and answers whether
// something changed. The dialogs are fetched at the first tap, so that a screen that offers them opens without them.

const ofSchools = () => import('./schoolOperations');
const ofClasses = () => import('./classOperations');

/** What adds and corrects classes, for a screen that fetches it before the tap. */
export const classForms = { load: ofClasses };

export const addSchool = async (app: App): Promise<boolean> => (await ofSchools()).addSchool(app);
export const manageSchools = async (app: App): Promise<boolean> => (await ofSchools()).manageSchools(app);

/** `level`: of the class that is missing, where one is. */
export const addClass = async (app: App, level?: Level): Promise<boolean> => (await ofClasses()).addClass(app, level);
/** Without asking; answers the class as stored. */
export const makeClass = async (app: App, given: EnteredClass): Promise<ClassRecord | undefined> =>
  (await ofClasses()).makeClass(app, given);
export const editClass = async (app: App, entry: ClassEntry): Promise<boolean> =>
  (await ofClasses()).editClass(app, entry);
export const deleteClass = async (app: App, entry: ClassEntry): Promise<boolean> =>
  (await ofClasses()).deleteClass(app, entry);
export const manageClasses = async (app: App): Promise<boolean> => (await ofClasses()).manageClasses(app);

/** Makes the class the active one and opens it: on its pupils, or on its documents. */
export async function openClassDetail(
  app: App,
  entry: ClassEntry,
  opened: { documents?: boolean; contacts?: boolean } = {},
): Promise<void> {
  void app.service(activeClass).rememberLastClass(entry); // it is the active one at once, and the disk of a phone is slow
  await app.navigator.open(routes.classDetail, { classId: entry.record.classroom_id, ...opened });
}
