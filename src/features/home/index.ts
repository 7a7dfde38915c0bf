export { FoldButton } from './FoldButton';
export { MainTabs } from './MainTabs';
export { currentSection } from './currentSection';
export { homeChoices } from './homeChoices';
export { homeSections, useReturnHome } from './homeSections';
export { openMainMenu } from './menu/openMainMenu';
export { openPageByRoute, pageOfRoute } from './openPageByRoute';
export { shareApplication } from './shareApplication';
export { WelcomeScreen } from './WelcomeScreen';
