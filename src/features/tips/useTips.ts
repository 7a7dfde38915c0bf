/*
 * Gives a component the tips service through `useEnsured`, which sees to its loading.
 */
import { useApp } from '../../app';
import { useEnsured } from '../../ui/states/useEnsured';
import { tips } from './tips';

export const useTips = () => useEnsured(useApp().service(tips));
