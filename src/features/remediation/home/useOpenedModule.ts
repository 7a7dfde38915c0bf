import { useApp } from '../../../app';
import { NoConnectionError, RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import { GuideError } from '../guides/loadPnapasGuide';
import type { ModuleContext } from '../module/moduleContext';
import { followedDisciplines } from '../records/classConfiguration';
import { openClassModule } from '../module/openModule';

interface OpenedModule {
  readonly context: ModuleContext;
  /** Of a class that was made for a level group. */
  readonly discipline: string | undefined;
}
export function useOpenedModule(classId: string): Loaded<OpenedModule> {
  const app = useApp();
  return useLoaded(
    async () => {
      const context = await openClassModule(app, classId).catch(tellMissingGuide);
      const [discipline, ...others] = await followedDisciplines(context);
      return { context, discipline: others.length === 0 ? discipline : undefined };
    },
    { subject: classId },
  );
}

/** Where the guide is missing, the class and its records are not at fault. */
function tellMissingGuide(failure: unknown): never {
  if (!(failure instanceof GuideError || failure instanceof NoConnectionError)) throw failure;
  throw new RuleError(`Ressources PNAPAS indisponibles sur cet appareil. ${networkErrorMessage(failure)}`);
}
