import { createElement } from 'react';
import type { App } from '../../app';
import { routes } from '../../routes';

/** Above any screen; its code is fetched at the first tap. */
export async function openMainMenu({ navigator }: App): Promise<void> {
  void navigator.show(createElement(await routes.mainMenu.load()));
}
