/*
 * Builds the findable entries that need no reading from the phone's store. They are made once,
 * when the module loads, so the search has something to match at once and the full list can begin
 * with them.
 */
import { UsersRound } from 'lucide';
import { committeeKinds, committees, isCommitteeReady } from '../../core/committees';
import { routes } from '../../routes';
import { screens, tools, type Place } from '../mainScreens';
import type { Findable } from './results';

/**
 * `category` and `open` come after the spread, so they win over fields of the same name in the
 * place.
 */
const findable = (category: string, places: Readonly<Record<string, Place>>): Findable[] =>
  Object.values(places).map((place) => ({ ...place, category, open: ({ navigator }) => navigator.open(place.to) }));

/** The canteen is a tool of its own. */
const extraActivities = committeeKinds
  .filter((kind) => isCommitteeReady(kind) && kind !== 'cantine')
  .map((committee): Findable => {
    // No `to` here, so these entries are never among the screens fetched ahead.
    const { label, subtitle } = committees[committee];
    const open: Findable['open'] = ({ navigator }) => navigator.open(routes.committees, { committee });
    return { category: 'Outils', title: label, subtitle, icon: UsersRound, open };
  });

/** The application's tools and main screens. */
export const staticEntries: readonly Findable[] = [
  ...findable('Outils', tools),
  ...extraActivities,
  ...findable('Écrans', screens),
];
