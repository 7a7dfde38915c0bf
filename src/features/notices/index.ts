/*
 * Builds the notices when the platform reports an update ready, and puts their section on the home
 * screen after a delay. The section also builds them when it appears.
 */
import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { homeNotices } from './homeNotices';
import { NoticeSection } from './NoticeSection';

export { homeNotices };

/** The home screen comes first: nobody waits for notices. */
export function startHomeNotices(app: App): void {
  app.platform.updates.onReady(() => void app.service(homeNotices).build());
  app.platform.clock.after(4000, () => {
    app.service(homeSections).put('notifications', createElement(NoticeSection));
  });
}
