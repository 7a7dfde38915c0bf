import type { Page } from 'playwright-core';
import { enterProfile } from '../../testing/enterProfile';
import type { Visit } from '../figure';
import { timeLaterStart } from '../laterStart';

/** Thirty registers, forty journal weeks and three hundred evenings of study, as earlier versions kept them. */
export default {
  title: 'the same after several years of work',
  limit: 600,
  async measure(phone) {
    const { page, url } = phone;
    await page.goto(url);
    await enterProfile(page);
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.goto(`${url}/icon.svg`);
    await inPreferences(page, (values) => {
      for (let number = 0; number < 30; number++) values.put('x'.repeat(76_000), `registre_appel_CLS-${number}`);
      for (let number = 0; number < 40; number++) values.put('x'.repeat(12_000), `journal_direction_v1::R::${number}`);
      return values.put('x'.repeat(700_000), 'etudes_surveillees_cm2_historique_v1');
    });
    await page.goto(url);
    const left = () =>
      inPreferences(page, (values) => values.count(IDBKeyRange.bound('registre_appel_', 'registre_b')));
    const moved = Date.now() + 60_000;
    while (Number(await left()) > 0) if (Date.now() > moved) throw new Error('the registers stay in the preferences');
    return timeLaterStart(phone);
  },
} satisfies Visit;

const inPreferences = (page: Page, work: (values: IDBObjectStore) => IDBRequest) =>
  page.evaluate(
    `new Promise((resolve, reject) => {
      const opening = indexedDB.open('preferences');
      opening.onerror = () => reject(opening.error);
      opening.onsuccess = () => {
        const change = opening.result.transaction('values', 'readwrite');
        const request = (${work.toString()})(change.objectStore('values'));
        change.oncomplete = () => (opening.result.close(), resolve(request.result));
        change.onabort = () => reject(change.error);
      };
    })`,
  );
