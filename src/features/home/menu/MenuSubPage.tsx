/*
 * Draws one section of `menuSections` as a page of rows, one card per entry. The active class is
 * watched and handed along with the route at the tap, so the opened screen gets the class that is
 * active then.
 */
import { useMemo } from 'react';
import { useApp } from '../../../app';
import { HubRow } from '../../../ui/cards/HubRow';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { tintAt } from '../../../ui/tints';
import { useLikelyScreens, useNotifier } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { titleWithLevel } from '../../mainScreens';
import { activeClass } from '../../schools';
import { menuSections, type MenuSection } from './sections';

/** A list of tools that the main menu groups; each opens above it. */
export function MenuSubPage({ section }: { section: MenuSection }) {
  const app = useApp();
  const schoolClass = useNotifier(app.service(activeClass).activeClassNotifier);
  const { title, entries } = menuSections[section];
  // The memo keeps the same array from one drawing to the next as long as the section stays the
  // same, so the hook is not given a new list each time.
  useLikelyScreens(useMemo(() => entries.map(({ to }) => to), [entries]));
  // The tint comes from the position in the list, so moving an entry also changes the colours of
  // those around it.
  return (
    <Page header={<PageHeader title={title} showBack />} background="var(--page)">
      {entries.map((entry, position) => (
        <SurfaceCard key={entry.title} compact padding={0}>
          <HubRow
            icon={entry.icon}
            tint={tintAt(position)}
            title={titleWithLevel(entry)}
            subtitle={entry.subtitle}
            onTap={() => app.navigator.open(entry.to, { schoolClass })}
          />
        </SurfaceCard>
      ))}
    </Page>
  );
}
