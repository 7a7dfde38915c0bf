import { readFile, writeFile } from 'node:fs/promises';
import { chromium, type Browser, type Locator, type Page } from 'playwright-core';
import { createBackend } from '../../backend/backend';
import { threads } from '../../backend/beside/threads';
import { startServer } from '../../backend/server';
import { findChromium } from '../../scripts/chromium.mjs';
import { systemClock } from '../../src/core/clock';
import { enterProfile } from '../enterProfile';
import { newTeacher, tools } from './firstSteps';
import type { Scene, TakePicture } from './phone';
import { journal, programme, week } from './planning';
import { callOfTheDay, classOfPupils } from './pupils';
import { dictations, testSubject } from './resources';
import { canteen, courses } from './school';
import { sheets } from './sheets';

const folder = 'assets/tutoriels';
const catalogue = 'assets/data/tutoriels.json';
const size = { width: 390, height: 844 };
/** A Tuesday morning in class, for the phone and its backend. */
const time = new Date('2026-10-06T08:10:00');

const scenes: Readonly<Record<string, Scene>> = {
  ...{ classOfPupils, sheets, newTeacher, tools, week, programme, journal, callOfTheDay },
  ...{ testSubject, dictations, canteen, courses },
};
/** More of them at once only hold each other up. */
const atOnce = 3;
/** A busy machine is slow, and all that is waited for comes. */
const patience = 60_000;

/**
 * Takes the pictures of the tutorials anew from the built application, and writes into the catalogue what each step
 * frames: `npm run pictures`, after screens have changed; `npm run pictures canteen week` for some scenes only. What a
 * scene no longer finds on a screen is to be put right in the words of the tutorial too.
 */
export default async function takePictures(): Promise<void> {
  const wanted = process.argv.slice(3);
  const browser = await chromium.launch({ executablePath: findChromium()!, args: ['--no-sandbox'] });
  const zones: Zones = new Map();
  const waiting = Object.entries(scenes).filter(([name]) => wanted.length === 0 || wanted.includes(name));
  const failed: string[] = [];
  const takeTurns = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [name, scene] = next;
      await play(browser, scene, zones).catch((failure: unknown) => {
        console.error(`${name} :`, failure);
        failed.push(name);
      });
    }
  };
  await Promise.all(Array.from({ length: atOnce }, takeTurns));
  await browser.close();
  await writeZones(zones);
  process.exit(failed.length > 0 ? 1 : 0); // the servers would go on
}

async function play(browser: Browser, scene: Scene, zones: Zones): Promise<void> {
  const behind = Date.now() - time.getTime();
  const clock = { ...systemClock, now: () => new Date(Date.now() - behind) };
  const { url, backend } = await startServer('dist', 0, () => createBackend({ runJob: threads(), clock }));
  const context = await browser.newContext({ viewport: size, locale: 'fr-FR', reducedMotion: 'reduce' });
  context.setDefaultTimeout(patience);
  await context.clock.install({ time });
  const page = await context.newPage();
  await page.goto(url);
  await enterProfile(page);
  await scene(page, pictureOf(page, await browser.newPage(), zones), backend);
  await context.close();
}

/** Of each picture: what the steps that use it frame, in the order of the catalogue. */
type Zones = Map<string, string[]>;

/** Small enough for a weak network: `studio` is a page that makes a WebP of each. */
const pictureOf =
  (page: Page, studio: Page, zones: Zones): TakePicture =>
  async (name, ...frames) => {
    const framed = () => Promise.all(frames.map((frame) => zoneAround([frame].flat())));
    const allSeen = async () =>
      (await Promise.all(frames.flat().map((locator) => locator.evaluate(isSeen)))).every(Boolean);
    const latest = Date.now() + patience;
    let png: Buffer;
    do {
      if (Date.now() > latest) throw new Error(`${name}: what it frames is not seen`);
      await page.mouse.move(0, 0); // nothing lies under it
      await page.evaluate(closeHelpBubble);
      await page.waitForFunction(isAtRest);
      zones.set(name, await framed());
      png = await page.screenshot({ caret: 'hide' });
    } while (!(await allSeen()) || String(await framed()) !== String(zones.get(name)));
    const webp = await studio.evaluate(
      async (source) => {
        const picture = await createImageBitmap(await (await fetch(source)).blob());
        const canvas = Object.assign(document.createElement('canvas'), {
          width: picture.width,
          height: picture.height,
        });
        canvas.getContext('2d')!.drawImage(picture, 0, 0);
        return canvas.toDataURL('image/webp', 0.8);
      },
      `data:image/png;base64,${png.toString('base64')}`,
    );
    await writeFile(`${folder}/${name}.webp`, Buffer.from(webp.split(',')[1]!, 'base64'));
  };

/** In the page: it would lie above what a step frames. */
function closeHelpBubble(): void {
  document.querySelector<HTMLElement>('[data-testid=fermer_bulle_aide]')?.click();
}

/** In the page: nothing loads, moves, or is told for a moment only. */
function isAtRest(): boolean {
  const moves = document
    .getAnimations()
    .some(({ playState, effect }) => playState === 'running' && effect?.getTiming().iterations !== Infinity);
  const loads =
    document.fonts.status !== 'loaded' ||
    Array.from(document.images).some(({ complete }) => !complete) ||
    document.querySelector('[role=progressbar]:not([aria-valuenow])') !== null ||
    document.body.innerText.includes('Chargement');
  const told = document.querySelector('[role=status] > :not([data-keys] *)'); // above the keys the evaluation stays
  return !moves && !loads && !told;
}

/** In the page: inside the screen, with nothing above it. */
function isSeen(element: Element): boolean {
  const { left, top, width, height } = element.getBoundingClientRect();
  const above = document.elementFromPoint(left + width / 2, top + height / 2);
  return above !== null && (element.contains(above) || above.contains(element));
}

/** The box around all of them, in parts of the picture. */
async function zoneAround(shown: readonly Locator[]): Promise<string> {
  const boxes = await Promise.all(shown.map((locator) => locator.evaluate(boxOf)));
  const edge = (place: 0 | 1 | 2 | 3) => boxes.map((box) => box[place]);
  const left = Math.max(0, Math.min(...edge(0)));
  const top = Math.max(0, Math.min(...edge(1)));
  const right = Math.min(size.width, Math.max(...edge(2)));
  const bottom = Math.min(size.height, Math.max(...edge(3)));
  const parts = [left / size.width, top / size.height, (right - left) / size.width, (bottom - top) / size.height];
  return parts.map((part) => Number(part.toFixed(3))).join(', ');
}

/** In the page: a field with its border and label, a choice with its whole row. */
function boxOf(element: Element): readonly [number, number, number, number] {
  const whole = element.closest('label, [role=search], :has(> fieldset[aria-hidden])') ?? element;
  const { left, top, right, bottom } = whole.getBoundingClientRect();
  return [left, top, right, bottom];
}

async function writeZones(zones: Zones): Promise<void> {
  const text = await readFile(catalogue, 'utf8');
  const next = text.replace(/"capture": "(\w+)",( "zone": \[[^\]]*\],)?/g, (line, capture: string) => {
    const zone = zones.get(capture)?.shift();
    return zone ? `"capture": "${capture}", "zone": [${zone}],` : line;
  });
  await writeFile(catalogue, next);
}
