/*
 * Lists the four things a menu can do with a pupil's transcript and sends the chosen one to the
 * function that makes, shares or sends the document. The type of an action is derived from that
 * list, so labels and dispatch can't drift apart.
 */
import { FileText, FileType, Share2 } from 'lucide';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PupilRecord } from '../../../data/records';
import { createResults, sendResultsToParent, shareResults } from './resultDocuments';

export const transcriptActions = [
  { value: 'word', label: 'Générer le Word', icon: FileType },
  { value: 'partager_word', label: 'Partager le Word', icon: Share2 },
  { value: 'pdf', label: 'Générer le PDF', icon: FileText },
  { value: 'partager', label: 'Partager le relevé', icon: Share2 },
] as const;
export type TranscriptAction = (typeof transcriptActions)[number]['value'];

export function runTranscriptAction(
  app: App,
  schoolClass: ActiveClass,
  pupil: PupilRecord,
  action: TranscriptAction,
): Promise<void> {
  const wanted = { kind: 'releve', pupilId: pupil.student_id } as const;
  if (action === 'word') return createResults(app, schoolClass, wanted, 'DOCX');
  if (action === 'partager_word') return shareResults(app, schoolClass, wanted, 'DOCX');
  if (action === 'pdf') return createResults(app, schoolClass, wanted, 'PDF');
  // Whatever is left lands here, which is 'partager' alone; a value added to the list needs its
  // own line above.
  return sendResultsToParent(app, schoolClass, wanted, pupil);
}
