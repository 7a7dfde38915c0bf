// What screens, routes and the application use of the navigation.
export { destination, type Destination } from './navigation/destination';
export { focusOn } from './navigation/focusPlace';
export { Navigator } from './navigation/Navigator';
export { useBackAnswer, useLeaveGuard, usePortal, useRoute } from './navigation/useRoute';
export { useLikelyScreens } from './navigation/useLikelyScreens';
export { useNotifier } from './useNotifier';
