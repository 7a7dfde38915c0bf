export { ProfileMedals } from './ProfileMedals';
