export { BottomTabBar } from './BottomTabBar';
export { openMainMenu } from './openMainMenu';
export { screens, tools, type Place } from './places';
