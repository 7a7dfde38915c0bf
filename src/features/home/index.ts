export { currentSection } from './currentSection';
export { homeChoices } from './homeChoices';
export { shareApplication } from './shareApplication';
