export * from './actions';
export * from './ActiveClassParts';
export { activeClass } from './activeClass';
export { activeSchool, type ProfileSchoolOutcome } from './activeSchool';
export * from './classEntries';
export { classHub, type ClassHubState, type TeacherClasses } from './classHub';
export { homeClassCard, type ActiveClassSummary } from './homeClassCard';
export { type ActiveSchool } from './reconcileSchool';
export * from './schoolNames';
