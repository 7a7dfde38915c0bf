export { BottomTabBar } from './BottomTabBar';
export { openMainMenu } from './openMainMenu';
export { screens, titleWithLevel, tools, type Place } from './places';
