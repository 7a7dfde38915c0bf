export { appreciationLabel } from './observations/observation';
export { kindergartenProgramme } from './programme/kindergartenProgramme';
export type { KindergartenProgramme } from './programme/programme';
