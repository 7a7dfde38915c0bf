/*
 * Shows one of two contents under a shared header, chosen by a tab that lives in the screen's own
 * state. The first content takes the tip of the day from the tips hook and hands it to the card,
 * with a way to the tips already read below it; the second is the tutorials screen, mounted only
 * while its tab is chosen.
 */
import { BookOpenCheck } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { Tabs } from '../../ui/choices/Tabs';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { TutorialsScreen } from '../tutorials';
import css from './GoodToKnowScreen.module.css';
import { TipCard } from './TipCard';
import { useTips } from './useTips';

/** « Bon à savoir »: the tips in one tab, the tutorials in the other. */
export default function GoodToKnowScreen({ openTutorials = false }: { openTutorials?: boolean }) {
  // The prop decides only the tab of the first render: a later change of it doesn't move a screen
  // that is already mounted.
  const [tab, setTab] = useState<'tips' | 'tutorials'>(openTutorials ? 'tutorials' : 'tips');
  return (
    <Page
      contentKey={tab}
      header={
        <>
          <ScreenHeader title="Bon à savoir" />
          <div className={css.tabs}>
            <Tabs
              label="Bon à savoir"
              options={[
                { value: 'tips', label: 'Conseils' },
                { value: 'tutorials', label: 'Tutoriels' },
              ]}
              value={tab}
              onChange={setTab}
            />
          </div>
        </>
      }
    >
      {tab === 'tips' ? <Tips /> : <TutorialsScreen />}
    </Page>
  );
}

/** The tip of the day, and the way to those already read. */
function Tips() {
  const { navigator } = useApp();
  const { state, ready } = useTips();
  const tip = state?.tipOfTheDay;
  // Without a tip, the sentence for an empty day waits for ready; until then the place stays
  // blank, so nobody is told that there is no tip while the answer is still out.
  return (
    <>
      <h2 className={css.heading}>Le conseil du jour</h2>
      {tip ? <TipCard tip={tip} /> : ready && <p className="body-text">Aucun conseil aujourd'hui.</p>}
      <SurfaceCard onTap={() => navigator.open(routes.readTips)}>
        <span className={css.row}>
          <AppIcon icon={BookOpenCheck} colour="var(--accent)" />
          <span className={css.label}>Mes sujets déjà lus</span>
          <ChevronIcon />
        </span>
      </SurfaceCard>
    </>
  );
}
