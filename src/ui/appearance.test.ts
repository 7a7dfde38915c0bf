/*
 * Checks `Appearance` on a simulated phone: what is set must show at once, be stored, and be found
 * by a second instance made on the same storage, which stands for a restart. The simulated server
 * refuses everything.
 */
import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from '../platform/simulated/simulatedPhone';
import { Appearance, isTextEnlarged } from './appearance';

const restart = (storage = newPhoneStorage()) => {
  const phone = simulatedPhone(() => Promise.reject(new Error('no server')), { storage });
  return new Appearance(phone.preferences);
};
/**
 * The order of the values in every expectation below: text scale, theme mode, body font, title
 * font.
 */
const seen = ({ textScale, themeMode, bodyFont, titleFont }: Appearance) =>
  [textScale.value, themeMode.value, bodyFont.value, titleFont.value] as const;

test('choices are stored and found again; unknown fonts change nothing', async () => {
  const storage = newPhoneStorage();
  const appearance = restart(storage);
  expect(seen(appearance)).toEqual([1, 'system', 'Inter', undefined]);
  await appearance.setTextScale(1.4);
  await appearance.setThemeMode('dark');
  await appearance.setBodyFont('Nunito');
  // Lora is known only as a title font, and Inter below only as a body font, so neither call
  // changes or stores anything.
  await appearance.setBodyFont('Lora');
  await appearance.setTitleFont('Lora');
  await appearance.setTitleFont('Inter');
  expect(seen(appearance)).toEqual([1.4, 'dark', 'Nunito', 'Lora']);
  expect(Object.fromEntries(storage.preferences)).toEqual({
    echelle_texte: 1.4,
    mode_theme: 'dark',
    police_app: 'Nunito',
    police_titres_app: 'Lora',
  });
  expect(seen(restart(storage))).toEqual([1.4, 'dark', 'Nunito', 'Lora']);
  await appearance.setTitleFont(undefined);
  // No title font is stored as a missing key, which reads back as undefined.
  expect(storage.preferences.has('police_titres_app')).toBe(false);
});

test('what an older version or a hand left behind is passed over', () => {
  const storage = newPhoneStorage();
  storage.preferences.set('echelle_texte', 0).set('mode_theme', 'sepia').set('police_app', 'Comic Sans');
  // 0 is a finite number, so it is raised to the smallest scale and not replaced by 1; the unknown
  // mode and font fall back to their defaults.
  expect(seen(restart(storage))).toEqual([0.85, 'system', 'Inter', undefined]);
});

test('texts count as enlarged beyond a quarter', () => {
  expect([1, 1.25, 1.26, 2].map(isTextEnlarged)).toEqual([false, false, true, true]);
});
