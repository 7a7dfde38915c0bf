/*
 * Renders a page with a theme toggle in its header and one titled section per entry of the list it
 * receives. It holds no state itself: a tap writes the new mode through the appearance object,
 * while the icon and label follow the dark flag read from a separate hook. Entry names also serve
 * as React keys, so they must be unique.
 */
import { Moon, Sun } from 'lucide';
import type { ComponentType } from 'react';
import { IconButton } from '../src/ui/IconButton';
import { useAppearance, useDarkTheme } from '../src/ui/useAppearance';
import css from './gallery.module.css';

export function Gallery({ sections }: { sections: readonly { name: string; Example: ComponentType }[] }) {
  const appearance = useAppearance();
  // The button shows the theme a tap leads to, not the current one: when dark is true it gets Sun
  // and "Thème clair", and sets 'light'.
  const dark = useDarkTheme();
  return (
    <main className={css.page}>
      <header className={css.head}>
        <h1 className="heading">Galerie</h1>
        <IconButton
          icon={dark ? Sun : Moon}
          label={dark ? 'Thème clair' : 'Thème sombre'}
          onTap={() => void appearance.setThemeMode(dark ? 'light' : 'dark')}
        />
      </header>
      {sections.map(({ name, Example }) => (
        <section key={name} className={css.section}>
          <h2 className="body-text">{name}</h2>
          <Example />
        </section>
      ))}
    </main>
  );
}
