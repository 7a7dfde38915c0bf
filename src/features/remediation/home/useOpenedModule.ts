import { useApp } from '../../../app';
import { NoConnectionError, RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import { GuideError } from '../guides/loadPnapasGuide';
import type { ModuleContext } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';

export function useOpenedModule(classId: string): Loaded<ModuleContext> {
  const app = useApp();
  return useLoaded(() => openClassModule(app, classId).catch(tellMissingGuide), { subject: classId });
}

/** Where the guide is missing, the class and its records are not at fault. */
function tellMissingGuide(failure: unknown): never {
  if (!(failure instanceof GuideError || failure instanceof NoConnectionError)) throw failure;
  throw new RuleError(`Ressources PNAPAS indisponibles sur cet appareil. ${networkErrorMessage(failure)}`);
}
