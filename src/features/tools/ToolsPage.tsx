/*
 * Lists the tools in groups, narrowed by a search, with a mark on those of the welcome screen. The
 * text typed is the page's own state; the choice belongs to the `homeToolsChoice` service. A tap
 * on a mark goes to that service, and the tile changes when the new choice comes back through the
 * notifier. Any search also offers to look for the same words in the whole application.
 */
import { CircleCheck, CirclePlus, Search, SlidersHorizontal } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { HubRow } from '../../ui/cards/HubRow';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { tintAt } from '../../ui/tints';
import { SearchField } from '../../ui/fields/SearchField';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useTextEnlarged } from '../../ui/useAppearance';
import { useNotifier } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { SectionTitle } from '../../ui/texts/SectionTitle';
import { TextButton } from '../../ui/TextButton';
import { titleWithLevel } from '../mainScreens';
import { homeToolsChoice, resolveHomeTools } from './choice';
import { openHomeToolsChooser } from './chooser';
import { findTools } from './groups';
import type { HomeTool } from './homeToolTiles';
import css from './ToolsPage.module.css';

/** Every tool, and which of them stand on the welcome screen. */
export default function ToolsPage() {
  const app = useApp();
  const enlarged = useTextEnlarged(); // beside the title there is no room then
  const [text, setText] = useState('');
  const { choice, toggleHomeTool } = app.service(homeToolsChoice);
  // Resolved, not the raw choice: a teacher who has chosen nothing sees the usual tools marked,
  // and the first toggle starts from those.
  const atHome = resolveHomeTools(useNotifier(choice));
  // Spaces alone are no search: they bring up neither the wider search nor its quoted words.
  const searched = text.trim();
  const groups = findTools(searched);
  // Made once and placed in the header or, with enlarged text, above the search field.
  const customise = (
    <TextButton
      icon={SlidersHorizontal}
      label="Personnaliser"
      onTap={() => openHomeToolsChooser(app)}
      testId="personnaliser_outils"
    />
  );
  // `atHome.includes` compares objects, so `findTools` has to hand out the very tools of
  // `homeToolTiles`; copies would all appear unmarked. Positions begin again at 0 in each group,
  // and the tints with them. The wider search shows beside results too, not only where nothing was
  // found.
  return (
    <Page header={<ScreenHeader title="Outils pédagogiques" actions={!enlarged && customise} />}>
      {enlarged && <div>{customise}</div>}
      <SearchField
        value={text}
        onChange={setText}
        hint="Rechercher un outil…"
        found={() => groups.flatMap(({ tools }) => tools).length}
        testId="recherche_outils"
      />
      {groups.map(({ title, tools }) => (
        <section key={title}>
          <SectionTitle text={title} />
          <div className={css.grid}>
            {tools.map((tool, position) => (
              <ToolTile
                key={tool.key}
                tool={tool}
                position={position}
                atHome={atHome.includes(tool)}
                onToggle={() => toggleHomeTool(tool.key)}
              />
            ))}
          </div>
        </section>
      ))}
      {groups.length === 0 && (
        <p className={css.nothing}>{frenchSpaces(`Aucun outil ne correspond à « ${searched} ».`)}</p>
      )}
      {searched && (
        <SurfaceCard compact padding={0}>
          <HubRow
            icon={Search}
            tint="vert"
            title={frenchSpaces(`Chercher « ${searched} » partout`)}
            onTap={() => app.navigator.open(routes.search, { searched })}
            testId="chercher_partout"
          />
        </SurfaceCard>
      )}
    </Page>
  );
}

/**
 * `onToggle` is a request that may be refused: with eight tools at home, adding a ninth only
 * brings a message, as does removing the last one. `atHome` then stays as it was, which is why the
 * tile keeps no state of its own.
 */
interface ToolTileProps {
  tool: HomeTool;
  position: number;
  atHome: boolean;
  onToggle: () => void;
}

/**
 * Two buttons side by side, since one may not contain the other: the large one opens the tool, the
 * small one adds or removes it.
 */
function ToolTile({ tool, position, atHome, onToggle }: ToolTileProps) {
  const { navigator } = useApp();
  const { key, title, icon, to } = tool;
  // The mark's spoken label says what a tap will do, not how things stand. `data-on` is undefined
  // rather than false, so that the attribute is left out altogether.
  return (
    <div className={css.tile}>
      <button
        type="button"
        className={css.open}
        style={{ color: `var(--${tintAt(position)})` }}
        onClick={() => void navigator.open(to)}
      >
        <AppIcon icon={icon} size={28} />
        <span className={css.label}>{titleWithLevel(tool)}</span>
      </button>
      <button
        type="button"
        className={css.check}
        data-on={atHome || undefined}
        aria-label={atHome ? `Retirer « ${title} » de l'accueil` : `Ajouter « ${title} » à l'accueil`}
        data-testid={`accueil_outil_${key}`}
        onClick={onToggle}
      >
        <AppIcon icon={atHome ? CircleCheck : CirclePlus} size={22} />
      </button>
    </div>
  );
}
