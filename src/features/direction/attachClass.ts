import type { App } from '../../app';
import { routes } from '../../routes';
import type { DirectorState } from './directorState';
import { directorStatus } from './directorStatus';

/** Asks for a class to join a school; directors need not look for their own school's code. True once it is asked for. */
export async function attachClass(app: App, state: DirectorState, classId?: string): Promise<boolean> {
  const { directeur, consentement: conditions = {} } = state;
  const code = directeur && (await app.service(directorStatus).keptCode(directeur));
  return (await app.navigator.open(routes.attachClass, { conditions, code, classId, role: directeur?.role })) === true;
}
