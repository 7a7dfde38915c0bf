import { useEffect, type ReactNode } from 'react';
import { useApp } from '../../app';
import { useNotifier, useRoute } from '../../ui/navigator';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { ConditionsToAccept } from './Conditions';
import { dataConsent } from './dataConsent';

/** Around each screen that holds pupils' data: it comes once the teacher has accepted to protect them. */
export function DataConsentGate({ children }: { children: ReactNode }) {
  const consent = useApp().service(dataConsent);
  const accepted = useNotifier(consent.accepted);
  const { close } = useRoute();
  useEffect(() => {
    if (accepted === undefined) void consent.check();
  }, [accepted, consent]);
  if (accepted === undefined) return <LoadingOrErrorPanel />;
  return accepted ? children : <ConditionsToAccept onAccept={() => consent.recordDataConsent()} onCancel={close} />;
}
