export { appreciationLabel, removedPupil } from './observations/observation';
