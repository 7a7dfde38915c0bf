export { appreciationLabel } from './observations/observation';
export type { KindergartenProgramme } from './programme/programme';
