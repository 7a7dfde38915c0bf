import type { App } from '../app';

/** Behind the first screen: the school in use follows the backend and the profile, and they follow it. */
export async function startActiveSchool(app: App): Promise<void> {
  const [{ teacherProfile }, { activeSchool }] = await Promise.all([
    import('../features/profile'),
    import('../features/schools'),
  ]);
  await app.service(teacherProfile).load();
  app.service(activeSchool).start();
}
