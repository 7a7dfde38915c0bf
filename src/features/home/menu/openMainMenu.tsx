import type { App } from '../../../app';

/** Above any screen; its code is fetched at the first tap. */
export async function openMainMenu({ navigator }: App): Promise<void> {
  const { MainMenuDrawer } = await import('./MainMenuDrawer');
  void navigator.show(<MainMenuDrawer />);
}
