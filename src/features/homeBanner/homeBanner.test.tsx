/*
 * Tests the banner from the backend to the screen: fetching and keeping it, its last day, and the
 * new request at each resume. `phoneWithBanner` joins a backend whose banners can be replaced, a
 * phone, and a record of the paths asked. The service is mostly driven by hand through `refresh`,
 * which ends only when the answer has been handled.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { Banner } from '../../../backend/data/model';
import { refusing } from '../../../backend/http/trouble';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import { welcomeDay } from '../home';
import { homeBanner } from './homeBanner';
import { HomeBannerSlot } from './HomeBannerSlot';
import { showHomeBanner } from '.';

/**
 * The height of 0 and the time within `fin` are there on purpose: the picture must still be drawn,
 * and the end must be cut down to its day.
 */
const published: Banner = {
  id: 'B1',
  largeur: 900,
  hauteur: 0,
  fin: '2026-10-05T00:00:00',
  description: 'Journée des enseignants',
  lien: 'https://marelune.example/journee',
  image: btoa('picture'),
};

/** On Monday 5 October 2026. */
function phoneWithBanner() {
  const backend = testBackend();
  // Replaces all that was published; called with nothing, it leaves no banner.
  const publish = (...banners: Banner[]) =>
    backend.data.transaction(() => {
      for (const { id } of backend.data.banners.all()) backend.data.banners.delete(id);
      for (const banner of banners) backend.data.banners.set(banner.id, banner);
    });
  const asked: string[] = [];
  const { app, phone, kept } = startServices({
    fetch(request) {
      asked.push(new URL(request.url).pathname);
      return backend.fetch(request);
    },
  });
  const imagesAsked = () => asked.filter((path) => path === '/bandeau-accueil/image').length;
  return { backend, publish, app, phone, kept, service: app.service(homeBanner), imagesAsked };
}

test('the banner is fetched once and kept; only the backend takes it away', async () => {
  const { backend, publish, phone, kept, service, imagesAsked } = phoneWithBanner();
  publish(published);
  // The second call gets the promise of the first, so both together ask for the picture once.
  await Promise.all([service.refresh(), service.refresh()]);
  publish({ ...published, description: 'Autre', lien: 'http://marelune.example' });
  await service.refresh();
  expect(service.banner.value).toMatchObject({ description: 'Autre', link: undefined, endDate: '2026-10-05' });
  expect(imagesAsked()).toBe(1);

  publish({ ...published, id: 'B2' });
  // The new banner is announced but its picture is refused, so loading ends before B1 is replaced
  // on the screen or in the preferences.
  backend.trouble.once(refusing(503), 'GET /bandeau-accueil/image');
  await service.refresh();
  expect(service.banner.value?.id).toBe('B1');
  // A new start on the kept data with no refresh: the value can only come from the preferences.
  const restarted = () => startServices(backend, kept).app.service(homeBanner).banner.value;
  expect(restarted()).toEqual(service.banner.value);

  publish();
  await service.refresh();
  expect([service.banner.value, restarted()]).toEqual([undefined, undefined]);
  expect(phone.preferences.getText('bandeau_accueil_v1')).toBeUndefined();
});

test('it is shown to the end of its last day, then the greeting of the season until it is over', async () => {
  const { publish, app, phone, service } = phoneWithBanner();
  publish(published);
  await service.refresh();
  render(appView(app, HomeBannerSlot));
  fireEvent.click(screen.getByRole('button', { name: 'Journée des enseignants' }));
  expect(phone.openedLinks).toEqual([published.lien]);
  const day = app.service(welcomeDay);
  // The slot is drawn alone here and nothing follows the clock, so the day has to be refreshed by
  // hand after each step.
  const pass = async (days: number) => {
    await phone.clock.advance(days * 24 * 3_600_000);
    void act(day.refresh);
  };
  // 6 October is past the banner's last day, so the greeting takes over.
  await pass(1);
  screen.getByTestId('carte_fetes');
  await pass(90); // 4 January
  screen.getByTestId('carte_fetes');
  await pass(1);
  expect(screen.queryByRole('img')).toBeNull();
});

test('an application that is never ended asks again each time that it is taken up', async () => {
  const { publish, app, phone, service } = phoneWithBanner();
  showHomeBanner(app);
  // Joins the request that `showHomeBanner` began and waits for its end. Were it still running,
  // the resume below would share its answer, which knows of no banner.
  await service.refresh();
  publish(published);
  phone.resume();
  await expect.poll(() => service.banner.value?.id).toBe('B1');
});
