import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { NoConnectionError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { GuideError } from '../guides/loadGuide';
import type { ModuleContext } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';

interface OpenedModule {
  readonly context?: ModuleContext;
  readonly failure?: string;
}

export function useOpenedModule(classId: string): OpenedModule & { readonly retry: () => void } {
  const app = useApp();
  const [state, setState] = useState<OpenedModule>({});
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    let current = true;
    openClassModule(app, classId).then(
      (context) => current && setState({ context }),
      (failure) => current && setState({ failure: openingFailure(failure) }),
    );
    return () => void (current = false);
  }, [app, classId, attempt]);
  const retry = () => {
    setState({});
    setAttempt(attempt + 1);
  };
  return { ...state, retry };
}

/** Where the guide is missing, the class and its records are not at fault. */
function openingFailure(failure: unknown): string {
  const message = networkErrorMessage(failure);
  return failure instanceof GuideError || failure instanceof NoConnectionError
    ? `Ressources PNAPAS indisponibles sur cet appareil. ${message}`
    : message;
}
