import type { App } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { loadSchool } from '../../../data/client/schoolData';
import { classHub, type ClassEntry } from '../../schools';

/** Asks the backend for the school of the class; where it can't be had, everything stays as it is. */
export async function refreshClass(app: App, { schoolId }: ClassEntry): Promise<void> {
  try {
    await loadSchool(app.api, schoolId);
  } catch (failure) {
    app.navigator.showTimedMessage(networkErrorMessage(failure));
  }
  await app.service(classHub).received();
}
