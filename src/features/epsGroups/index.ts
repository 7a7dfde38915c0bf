export { epsGroupNames } from './groupNames';
export { passGroupsOn } from './passGroupsOn';
