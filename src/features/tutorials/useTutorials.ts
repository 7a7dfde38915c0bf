/*
 * Hands the application's tutorials service to a component by way of useEnsured.
 */
import { useApp } from '../../app';
import { useEnsured } from '../../ui/states/useEnsured';
import { tutorials } from './tutorials';

export const useTutorials = () => useEnsured(useApp().service(tutorials));
