import { use, useRef, useState } from 'react';
import { SectionTabs } from '../../../ui/choices/SectionTabs';
import { PulledViews, type Direction, type DirectorState, type DirectorFetchResult } from '../../direction';
import { EstablishmentCard } from './EstablishmentCard';
import css from './home.module.css';
import { directorTabs } from './tabs';

interface DirectorHomeProps {
  state: DirectorFetchResult<DirectorState>;
  direction: Direction;
  onChanged: () => Promise<void>;
  onCounted: () => Promise<void>;
  /** Grows with each refresh: the tabs that were not seen then are read anew when they are. */
  refreshed: number;
  /** The key of the tab that is seen. */
  tab: string;
  onTab: (key: string) => void;
}

const notPulled = new Set<never>();

/** The school's head and its tabs. A tab that was opened stays as it was left. */
export function DirectorHomeBody({ state, direction, refreshed, onChanged, onCounted, tab, onTab }: DirectorHomeProps) {
  const pulled = use(PulledViews);
  const top = useRef<HTMLDivElement>(null);
  const [opened, setOpened] = useState(() => new Set([tab]));
  const [readAt, setReadAt] = useState(refreshed);
  if (readAt !== refreshed) {
    setReadAt(refreshed);
    setOpened(new Set([tab]));
  }
  const open = (key: string) => {
    onTab(key);
    setOpened(new Set([...opened, key]));
    // Below the strip that stays at the top, each content begins at its own beginning.
    if (top.current!.getBoundingClientRect().top < top.current!.nextElementSibling!.getBoundingClientRect().top)
      top.current!.scrollIntoView();
  };
  const given = {
    direction,
    establishment: String(direction.etablissement?.id),
    offline: state.fromOfflineCopy,
    onCounted,
    onTab: open,
    onChanged: () => {
      setOpened(new Set([tab]));
      return onCounted();
    },
  };
  return (
    <>
      <EstablishmentCard direction={direction} fromOfflineCopy={state.fromOfflineCopy} onChanged={onChanged} />
      <div className={css.tabs}>
        <div ref={top} />
        <div className={css.strip}>
          <SectionTabs
            label="Espace Directeur"
            options={directorTabs.map(({ key, label }) => ({ value: key, label: label(direction) }))}
            value={tab}
            onChange={open}
          />
        </div>
        {directorTabs.map(
          ({ key, Content }) =>
            (key === tab || opened.has(key)) && (
              <div key={key} className={css.content} hidden={key !== tab}>
                <PulledViews value={key === tab ? pulled : notPulled}>
                  <Content {...given} />
                </PulledViews>
              </div>
            ),
        )}
      </div>
    </>
  );
}
