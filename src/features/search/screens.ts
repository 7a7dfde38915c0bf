import { screens, tools, type Place } from '../mainScreens';
import type { Findable } from './results';

const findable = (category: string, places: Readonly<Record<string, Place>>): Findable[] =>
  Object.values(places).map((place) => ({ ...place, category, open: ({ navigator }) => navigator.open(place.to) }));

/** The application's tools and main screens. */
export const staticEntries: readonly Findable[] = [...findable('Outils', tools), ...findable('Écrans', screens)];
