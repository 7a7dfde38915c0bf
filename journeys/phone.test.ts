import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import type { BrowserPlatform } from '../src/platform/browser/browserPlatform';
import { startBrowser } from './browser';
import { startModuleServer } from './modules';

declare const phone: BrowserPlatform;

const browser = await startBrowser();
const { url, stop } = await startModuleServer();
afterAll(stop);

async function openPhone() {
  const { page, context } = await browser.newPhone();
  const load = async () => {
    await page.goto(url);
    await page.evaluate(`(async () => {
      const { browserPlatform } = await import('/src/platform/browser/browserPlatform.ts');
      const { openDatabases } = await import('/src/data/browserDatabases.ts');
      const { storedTexts } = await import('/src/data/storedTexts.ts');
      window.phone = await browserPlatform(storedTexts(openDatabases()));
    })()`);
  };
  await load();
  return { page, context, load };
}

test('what the phone keeps is there after a reload, and a full phone loses nothing of it', async () => {
  const { page, context, load } = await openPhone();
  const writeFile = (name: string) =>
    page.evaluate((text) => {
      const bytes = new TextEncoder().encode(text.repeat(50_000));
      return phone.files.write('documents/été/liste.txt', bytes).then(
        () => 'written',
        (error: Error) => error.name,
      );
    }, name);
  const kept = () =>
    page.evaluate(async () => ({
      identifier: await phone.device.identifier(),
      secret: await phone.vault.read('jeton'),
      file: (await phone.files.read('documents/été/liste.txt'))?.length,
      names: (await phone.files.list('documents/été')).map(({ name }) => name),
      preference: phone.preferences.getText('liste'),
    }));

  expect(await writeFile('Kouamé')).toBe('written');
  expect(
    await page.evaluate(() =>
      Promise.all([phone.preferences.setText('liste', 'Kouamé'), phone.vault.write('jeton', 'secret')]),
    ),
  ).toEqual([true, true]);
  const before = await kept();
  expect(before).toEqual({
    identifier: expect.stringMatching(/^[0-9a-f]{32}$/) as string,
    secret: 'secret',
    file: 350_000,
    names: ['liste.txt'],
    preference: 'Kouamé',
  });
  await load();
  expect(await kept()).toEqual(before);

  const session = await context.newCDPSession(page);
  await session.send('Storage.overrideQuotaForOrigin', { origin: new URL(url).origin, quotaSize: 1000 });
  expect(await writeFile('Yao')).toBe('StorageFullError');
  expect(await kept()).toEqual(before);
});

test('a browser that has emptied its damaged databases finds identifier and preferences in their copy', async () => {
  const { page, load } = await openPhone();
  const kept = () =>
    page.evaluate(async () => ({
      identifier: await phone.device.identifier(),
      values: [
        phone.preferences.getText('nom'),
        phone.preferences.getList('choix'),
        await phone.texts.read('registre'),
      ],
    }));
  await page.evaluate(() =>
    Promise.all([
      phone.preferences.setText('nom', 'Kouamé'),
      phone.preferences.setList('choix', ['a', 'b']),
      phone.texts.write('registre', 'appel'),
    ]),
  );
  const before = await kept();
  await page.evaluate(() => phone.lifecycle.flush());
  await page.waitForFunction(() => phone.preferences.getFlag('copie_faite'));

  await page.goto(url); // closes them
  await page.evaluate(async () => {
    for (const { name } of await indexedDB.databases())
      await new Promise<unknown>((done) => (indexedDB.deleteDatabase(name!).onsuccess = done));
  });
  await load();
  expect(await kept()).toEqual(before);
  await load();
  expect(await kept()).toEqual(before);
});

test('a photo held sideways becomes small and upright', async () => {
  const { page } = await openPhone();
  const chosen = page.waitForEvent('filechooser');
  const reduced = page.evaluate(async () => {
    const picture = await phone.pickers.image('gallery');
    if (!picture) return 'cancelled';
    const { name, bytes } = await phone.pictures.reduce(picture, { width: 100, height: 100, quality: 80 });
    const { width, height } = await createImageBitmap(new Blob([bytes]));
    return { name, width, height };
  });
  const buffer = await sidewaysPhoto(page);
  await (await chosen).setFiles({ name: 'photo.été.JPEG', mimeType: 'image/jpeg', buffer });
  expect(await reduced).toEqual({ name: 'photo.été.jpg', width: 50, height: 100 });
});

async function sidewaysPhoto(page: Page) {
  const wide = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(400, 200);
    canvas.getContext('2d')!.fillRect(0, 0, 200, 200);
    const picture = await canvas.convertToBlob({ type: 'image/jpeg' });
    return Array.from(new Uint8Array(await picture.arrayBuffer()));
  });
  const turned = Buffer.from(
    'ffe10022457869660000' + '49492a0008000000' + '01001201030001000000060000000000' + '0000',
    'hex',
  );
  return Buffer.concat([Buffer.from(wide.slice(0, 2)), turned, Buffer.from(wide.slice(2))]);
}

test('one tap puts a file in the downloads and opens the conversation that it is for', async () => {
  const { page, context } = await openPhone();
  await context.route('https://wa.me/**', (route) => route.fulfill({ body: 'WhatsApp' }));
  await page.evaluate(() => {
    document.body.innerHTML = '<button>Ouvrir WhatsApp</button>';
    document.querySelector('button')!.onclick = async () => {
      await phone.outside.download({ name: 'Resultat.pdf', bytes: new Uint8Array([1]) });
      await phone.outside.openLink('https://wa.me/225');
    };
  });
  const [download, popup] = await Promise.all([
    page.waitForEvent('download'),
    page.waitForEvent('popup'),
    page.getByRole('button').click(),
  ]);
  expect([download.suggestedFilename(), popup.url()]).toEqual(['Resultat.pdf', 'https://wa.me/225']);
});
