/*
 * Shows one card of recent work, fed from two sources: the shared sheet list, which notifies its
 * changes, and the preparation stored on the device, which is read on demand. That reading and the
 * time are held together in `seen`, and `look` renews both. `lastWork` then picks what to show
 * from the list and from `seen`, and the card calls `look` back once it has changed the stored
 * preparation.
 */
import { BriefcaseBusiness } from 'lucide';
import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { HomeSection } from '../../../ui/cards/HomeSection';
import { useNotifier } from '../../../ui/navigator';
import { openMainScreen } from '../../../ui/navigation/openMainScreen';
import { homeChoices, useReturnHome, welcomeDay } from '../../home';
import { ratingOffer } from '../../reviews';
import { loadPreparation } from '../../sheetPreparation';
import { lastWork } from './lastWork';
import { LatestSheetCard } from './LatestSheetCard';
import { sheetList } from '../../sheetCopies';

const section = 'dernier_travail';

/** « Mon dernier travail » on the welcome screen: the preparation that was left, else the newest sheet. */
export function LastWorkSection() {
  const app = useApp();
  const { platform, navigator } = app;
  const list = app.service(sheetList);
  const { sheets, failed } = useNotifier(list.state);
  const { hiddenSections, toggleHiddenHomeSection } = app.service(homeChoices);
  const [seen, setSeen] = useState(() => ({ now: platform.clock.now(), begun: loadPreparation(platform) }));
  const look = useCallback(() => setSeen({ now: platform.clock.now(), begun: loadPreparation(platform) }), [platform]);
  const { today } = useNotifier(app.service(welcomeDay).day);
  // `today` isn't used inside, but as a dependency it loads the list again when the welcome day
  // changes.
  useEffect(() => void list.load(), [list, today]);
  useEffect(() => void app.service(ratingOffer)(), [app]);
  // Every five minutes (300,000 ms) the time is read anew. Without it, work that passes the age of
  // 8 hours would stay on the card until something else called `look`.
  useEffect(() => platform.clock.every(300_000, look), [platform, look]);
  useReturnHome(() => {
    look();
    void list.refresh();
  });
  const work = lastWork(sheets, seen.begun, seen.now);
  // A failed load counts as known, else the card would wait without end. A preparation is shown at
  // once, since it doesn't need the list to have arrived.
  const isKnown = sheets !== undefined || failed || 'preparation' in work;
  return (
    <HomeSection
      icon={BriefcaseBusiness}
      title="Mon dernier travail"
      hidden={useNotifier(hiddenSections).has(section)}
      onToggleHidden={() => void toggleHiddenHomeSection(section)}
      link="Voir tout"
      onLink={() => openMainScreen(navigator, routes.mySheets)}
      testId={section}
    >
      <LatestSheetCard work={isKnown ? work : undefined} onChange={look} />
    </HomeSection>
  );
}
