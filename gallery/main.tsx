/*
 * Turns the example files into named sections and mounts them in the application's own view. The
 * address is read once, at loading: it filters the sections and sets theme and text scale on the
 * appearance. That appearance is drawn before React renders, then handed to the components through
 * its context.
 */
import type { ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { systemClock } from '../src/core/clock';
import { browserHistory } from '../src/platform/browser/browserHistory';
import { browserNetwork } from '../src/platform/browser/browserNetwork';
import { mirroredPreferences } from '../src/platform/mirroredPreferences';
import { Appearance } from '../src/ui/appearance';
import { drawAppearance } from '../src/ui/drawAppearance';
import { AppView } from '../src/ui/navigation/AppView';
import { Navigator } from '../src/ui/navigator';
import { AppearanceContext } from '../src/ui/useAppearance';
import '../src/ui/theme.css';
import { Gallery } from './Gallery';

/**
 * The shared components in their states, for those who build screens: `npm run dev`, then /gallery/. A file in `examples/`
 * is one section. `?theme=dark&scale=1.3&only=Buttons,Choices` chooses what is shown.
 */
const files = import.meta.glob<{ default: ComponentType }>('./examples/*.tsx', { eager: true });
const asked = new URLSearchParams(location.search);
/**
 * A name is the file's without folder or extension: `./examples/Texts.tsx` gives `Texts`. Names in
 * `only` must match exactly, capitals included; without `only`, every section stays.
 */
const sections = Object.entries(files)
  .map(([file, { default: Example }]) => ({ name: /([^/]+)\.tsx$/.exec(file)![1]!, Example }))
  .filter(({ name }) => !asked.has('only') || asked.get('only')!.split(',').includes(name));

/**
 * Starts from an empty list, with a writer that resolves without storing anything, so the look
 * depends on the address alone.
 */
const appearance = new Appearance(mirroredPreferences([], () => Promise.resolve()));
void appearance.setThemeMode(asked.get('theme') === 'dark' ? 'dark' : 'light');
void appearance.setTextScale(Number(asked.get('scale') ?? 1));
drawAppearance(appearance);
/**
 * History, clock and network are the real ones; `visible` is a constant here, whatever the tab
 * does.
 */
const navigator = new Navigator({
  ...{ history: browserHistory, clock: systemClock, network: browserNetwork },
  lifecycle: { visible: true },
});
createRoot(document.getElementById('root')!).render(
  <AppearanceContext value={appearance}>
    <AppView navigator={navigator} home={<Gallery sections={sections} />} />
  </AppearanceContext>,
);
