import { createContext, use } from 'react';
import type { Appearance } from './appearance';
import { useNotifier } from './useNotifier';

export const AppearanceContext = createContext<Appearance | null>(null);

export function useAppearance(): Appearance {
  const appearance = use(AppearanceContext);
  if (!appearance) throw new Error('useAppearance() outside of an application');
  return appearance;
}

/** For what CSS cannot tell by its variables, such as pictures of the light theme. */
export const useDarkTheme = (): boolean => useNotifier(useAppearance().dark);

/** Screens stack what they show side by side when it is true. CSS reads the same from `[data-text='enlarged']`. */
export const useTextEnlarged = (): boolean => useNotifier(useAppearance().textEnlarged);
