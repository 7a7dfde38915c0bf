export { appreciationLabel } from './observations/observation';
