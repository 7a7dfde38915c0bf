/*
 * Reads the acceptance kept on the phone and hands it to the view, which gets undefined until
 * then.
 */
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { AcceptedConditions } from './Conditions';
import { dataConsent, type DataConsent } from './dataConsent';

/** The conditions, to be read again. */
export default function DataProtectionConditionsScreen() {
  const app = useApp();
  const [consent, setConsent] = useState<DataConsent>();
  // `void` keeps the promise from being returned as a cleanup.
  useEffect(() => void app.service(dataConsent).loadDataProtectionAcceptance().then(setConsent), [app]);
  return <AcceptedConditions consent={consent} />;
}
