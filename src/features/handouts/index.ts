export { passHandoutsOn } from './passHandoutsOn';
