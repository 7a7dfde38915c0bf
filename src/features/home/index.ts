export { SectionFoldChevron } from './SectionFoldChevron';
export { homeChoices } from './homeChoices';
export { homeSections, useReturnHome } from './homeSections';
export { openPageByRoute, pageOfRoute } from './openPageByRoute';
export { shareApplication } from './shareApplication';
export { sheetsOfDay } from './today/sheetsOfDay';
export { welcomeDay } from './welcomeDay';
export { WelcomeScreen } from './WelcomeScreen';
