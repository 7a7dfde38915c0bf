export { epsGroupNames } from './groupNames';
