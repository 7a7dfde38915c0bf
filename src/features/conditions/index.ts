export { DataConsentGate } from './DataConsentGate';
export { dataConsent } from './dataConsent';
