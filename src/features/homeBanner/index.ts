/*
 * Puts the banner's slot among the sections of the welcome screen, then asks the backend at once
 * and again at each resume.
 */
import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { homeBanner } from './homeBanner';
import { HomeBannerSlot } from './HomeBannerSlot';

export function showHomeBanner(app: App): void {
  app.service(homeSections).put('bandeau', createElement(HomeBannerSlot));
  const refresh = () => void app.service(homeBanner).refresh();
  refresh();
  app.platform.lifecycle.onResumed(refresh); // an application is seldom ended
}
