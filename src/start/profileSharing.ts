import type { App } from '../app';

/** Behind the first screen: the profile follows the teacher's account, if they have agreed. */
export async function startProfileSharing(app: App): Promise<void> {
  const { profileSharing } = await import('../features/profile');
  app.service(profileSharing).start();
}
