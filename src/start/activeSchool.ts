import type { App } from '../app';

/** Behind the first screen: the school in use follows the backend and the profile, and they follow it. */
export async function startActiveSchool(app: App): Promise<void> {
  const { activeSchool } = await import('../features/schools');
  app.service(activeSchool).start();
}
