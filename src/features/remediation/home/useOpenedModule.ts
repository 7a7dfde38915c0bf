import { useApp } from '../../../app';
import { NoConnectionError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { useSeen } from '../../../ui/pages/useSeen';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import type { PnapasGuide } from '../guides/guide';
import { GuideError, remediationGuide } from '../guides/loadPnapasGuide';
import type { ModuleClass } from '../module/moduleContext';
import { findClassModule } from '../module/openModule';
import { followedDisciplines } from '../records/classConfiguration';

interface OpenedModule {
  readonly context: ModuleClass;
  /** Of a class that was made for a level group. */
  readonly discipline: string | undefined;
}
export function useOpenedModule(classId: string): Loaded<OpenedModule> {
  const app = useApp();
  return useLoaded(
    async () => {
      const context = await findClassModule(app, classId);
      const [discipline, ...others] = await followedDisciplines(context);
      return { context, discipline: others.length === 0 ? discipline : undefined };
    },
    { subject: classId },
  );
}

/** Read once the module's home is seen: it takes a slow phone longer than all the rest. */
export function useGuide(): Loaded<PnapasGuide> {
  const app = useApp();
  return useLoaded(useSeen() ? app.service(remediationGuide) : undefined, { reasonOf: tellMissingGuide });
}

/** The class and its records are not at fault. */
const tellMissingGuide = (failure: unknown): string =>
  failure instanceof GuideError || failure instanceof NoConnectionError
    ? `Ressources PNAPAS indisponibles sur cet appareil. ${networkErrorMessage(failure)}`
    : networkErrorMessage(failure);
