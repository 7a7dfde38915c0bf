export { BottomTabBar } from './BottomTabBar';
export { openMainMenu } from './openMainMenu';
