import type { Clock } from '../core/clock';
import type { Network } from '../platform/platform';
import { isTextEnlarged, type Appearance } from './appearance';

/**
 * Keeps the whole document drawn as the teacher chose, without a reload. `public/first-paint.js` does the same from what
 * is remembered here, before the application has loaded.
 */
export function drawAppearance(appearance: Appearance, network?: Pick<Network, 'onChange'>): void {
  const root = document.documentElement;
  const phoneIsDark = matchMedia('(prefers-color-scheme: dark)');
  const textSize = measureTextSize((size) => {
    appearance.textEnlarged.value = isTextEnlarged(size / 16);
    root.dataset['text'] = appearance.textEnlarged.value ? 'enlarged' : 'usual';
    root.toggleAttribute('data-few-letters', size > 26); // a line of a small phone holds few of them
  });

  const draw = () => {
    const mode = appearance.themeMode.value;
    const dark = mode === 'dark' || (mode === 'system' && phoneIsDark.matches);
    root.dataset['theme'] = dark ? 'dark' : 'light';
    root.style.setProperty('--text-scale', String(appearance.textScale.value));
    root.style.setProperty('--body-font', `'${appearance.bodyFont.value}'`);
    if (appearance.titleFont.value) root.style.setProperty('--title-font', `'${appearance.titleFont.value}'`);
    else root.style.removeProperty('--title-font');
    const bar = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
    if (bar) bar.content = getComputedStyle(root).getPropertyValue('--background');
    appearance.dark.value = dark;
    textSize.measure();
    try {
      localStorage.setItem('first-paint', JSON.stringify({ mode, style: root.style.cssText }));
    } catch {
      // A full phone: the next start begins in the phone's own theme, and is put right as soon as it has loaded.
    }
  };
  for (const choice of [appearance.textScale, appearance.themeMode, appearance.bodyFont, appearance.titleFont])
    choice.subscribe(draw);
  phoneIsDark.addEventListener('change', draw);
  network?.onChange((connected) => connected && fetchFontsAgain());
  draw();
}

/** A browser never asks again for a font that it could not fetch: its rule has to be a new one. */
function fetchFontsAgain(): void {
  const plain = (family: string) => family.replaceAll(/["']/g, '');
  const missing = new Set(
    [...document.fonts].filter(({ status }) => status === 'error').map(({ family }) => plain(family)),
  );
  if (missing.size === 0) return;
  for (const sheet of document.styleSheets)
    for (const [index, rule] of [...sheet.cssRules].entries()) {
      if (!(rule instanceof CSSFontFaceRule) || !missing.has(plain(rule.style.getPropertyValue('font-family'))))
        continue;
      sheet.deleteRule(index);
      sheet.insertRule(rule.cssText, index);
    }
}

/**
 * Ends when the font of the last start is there, or after a moment without it: else texts would change their look while
 * they are read.
 */
export function fontLoaded(clock: Clock): Promise<unknown> {
  const family = getComputedStyle(document.body).fontFamily.split(',')[0]!;
  const weights = [400, 600, 700].map((weight) => document.fonts.load(`${weight} 1rem ${family}`));
  return Promise.race([Promise.allSettled(weights), new Promise<void>((end) => void clock.after(300, end))]);
}

/** The phone's own text size may change while the application is open; nothing but a measured element tells it. */
function measureTextSize(measured: (size: number) => void) {
  const probe = document.createElement('div');
  probe.className = 'text-size-probe';
  probe.setAttribute('aria-hidden', 'true');
  document.body.append(probe);
  const measure = () => measured(parseFloat(getComputedStyle(document.documentElement).fontSize));
  new ResizeObserver(measure).observe(probe);
  return { measure };
}
