import type { Received } from '../../api/answerForm';
import type * as answers from '../../core/directorAnswers';

// The director's state as the phone reads it: any part may be missing.
export type DirectorState = Received<answers.DirectorState>;
export type Direction = Received<answers.Direction>;
export type Establishment = Received<answers.Establishment>;
export type OwnAttachment = Received<answers.OwnAttachment>;
export type RoleRequest = Received<answers.RoleRequest>;
export type SharingConditions = Received<answers.SharingConditions>;
