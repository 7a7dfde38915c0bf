export { ConditionsGate } from './ConditionsGate';
export { dataConsent } from './dataConsent';
