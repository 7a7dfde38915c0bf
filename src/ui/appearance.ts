import { Notifier } from '../core/notifier';
import type { Preferences } from '../platform/platform';

export const bodyFonts = [
  'Inter',
  'Poppins',
  'Roboto',
  'Nunito',
  'Lato',
  'Merriweather',
  'Montserrat',
  'Raleway',
] as const;
export const titleFonts = ['Playfair Display', 'Cormorant Garamond', 'Libre Baskerville', 'Marcellus', 'Lora'] as const;
export type BodyFont = (typeof bodyFonts)[number];
export type TitleFont = (typeof titleFonts)[number];
export type ThemeMode = 'system' | 'light' | 'dark';

export const smallestTextScale = 0.85;
export const largestTextScale = 1.4;

/**
 * How the teacher wants every screen drawn. A value is shown first and then stored; it stays in effect when it could not
 * be stored.
 */
export class Appearance {
  /** 1 = 100 %, on top of the phone's own text size. */
  readonly textScale: Notifier<number>;
  readonly themeMode: Notifier<ThemeMode>;
  readonly bodyFont: Notifier<BodyFont>;
  /** None: titles are written like the rest. */
  readonly titleFont: Notifier<TitleFont | undefined>;
  /** What the theme mode comes to on this phone now. */
  readonly dark: Notifier<boolean>;
  /** Whether texts are drawn more than a quarter larger than designed: what stands side by side is then stacked. */
  readonly textEnlarged: Notifier<boolean>;
  readonly #preferences: Preferences;

  constructor(preferences: Preferences) {
    this.#preferences = preferences;
    const scale = preferences.getNumber('echelle_texte') ?? 1;
    const mode = preferences.getText('mode_theme');
    this.textScale = new Notifier(Number.isFinite(scale) ? withinRange(scale) : 1);
    this.themeMode = new Notifier<ThemeMode>(mode === 'light' || mode === 'dark' ? mode : 'system');
    this.bodyFont = new Notifier(oneOf(bodyFonts, preferences.getText('police_app')) ?? 'Inter');
    this.titleFont = new Notifier(oneOf(titleFonts, preferences.getText('police_titres_app')));
    this.dark = new Notifier(this.themeMode.value === 'dark');
    this.textEnlarged = new Notifier(isTextEnlarged(this.textScale.value));
  }

  async setTextScale(scale: number): Promise<void> {
    this.textScale.value = scale;
    await this.#preferences.setNumber('echelle_texte', scale);
  }

  async setThemeMode(mode: ThemeMode): Promise<void> {
    this.themeMode.value = mode;
    await this.#preferences.setText('mode_theme', mode);
  }

  async setBodyFont(name: string): Promise<void> {
    const font = oneOf(bodyFonts, name);
    if (!font) return;
    this.bodyFont.value = font;
    await this.#preferences.setText('police_app', font);
  }

  async setTitleFont(name: string | undefined): Promise<void> {
    const font = oneOf(titleFonts, name);
    if (name !== undefined && !font) return;
    this.titleFont.value = font;
    await (font ? this.#preferences.setText('police_titres_app', font) : this.#preferences.remove('police_titres_app'));
  }
}

/** `scale`: the teacher's choice times the phone's own. */
export const isTextEnlarged = (scale: number): boolean => scale > 1.25;

const withinRange = (scale: number) => Math.min(largestTextScale, Math.max(smallestTextScale, scale));
const oneOf = <T extends string>(names: readonly T[], name: string | undefined) =>
  names.find((known) => known === name);
