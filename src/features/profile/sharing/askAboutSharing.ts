import type { App } from '../../../app';
import { profileSharing } from './profileSharing';

/** On the home screen, once it is shown: corrections that wait for the teacher, or the proposal to share the profile. */
export async function askAboutSharing(app: App): Promise<void> {
  const sharing = app.service(profileSharing);
  const conflicts = sharing.pendingConflicts.length > 0;
  if (!conflicts && !sharing.shouldProposeSharing()) return;
  const { showSharingProposal, showConflictsDialog } = await import('./sharingDialogs');
  if (conflicts) return showConflictsDialog(app);
  await sharing.markSharingProposed();
  await showSharingProposal(app);
}
