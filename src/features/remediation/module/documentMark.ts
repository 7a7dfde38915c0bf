import type { App } from '../../../app';
import { teacherProfile } from '../../../data/teacherProfile';
import type { DocumentMark } from '../../sheets';
import type { ModuleContext } from './moduleContext';

/** Who made a document of the module, for its foot. */
export const documentMarkOf = (app: App, { schoolName, schoolYear }: ModuleContext): DocumentMark => [
  schoolName,
  schoolYear,
  app.service(teacherProfile).currentTeacherProfile.value.fullName,
];
