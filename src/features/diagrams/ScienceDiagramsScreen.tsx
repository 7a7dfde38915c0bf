/*
 * Shows the catalogue of science diagrams as tiles grouped by theme, with a search that narrows
 * them. The search text is filtered into themes, the themes pass through `useRows`, and each
 * diagram becomes a tile that opens the enlarged view. Just after mounting, only the first theme
 * found is rendered; the others follow once a short delay has passed.
 */
import { Maximize2 } from 'lucide';
import { useEffect, useMemo, useState } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SearchField } from '../../ui/fields/SearchField';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useRows } from '../../ui/lists/useRows';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { DiagramPicture } from './DiagramPicture';
import { findDiagrams, scienceDiagrams, splitDiagramTitle, type ScienceDiagram } from './diagrams';
import css from './ScienceDiagramsScreen.module.css';

/** Pictures for the lessons of science and geography, by theme. */
export default function ScienceDiagramsScreen() {
  const [search, setSearch] = useState('');
  // Filtered again only when the search changes, not when the delay ends.
  const found = useMemo(() => findDiagrams(scienceDiagrams, search), [search]);
  // The pictures of the first theme come first: on a slow phone each of the others would hold them up.
  const { clock } = useApp().platform;
  const [all, setAll] = useState(false);
  // `all` goes from false to true once and never back, so later searches show their themes without
  // this wait. What `clock.after` returns becomes the cleanup of the effect.
  useEffect(() => clock.after(400, () => setAll(true)), [clock]);
  // Only the display is shortened. The number given to the search field and the message for no
  // result rely on `found`, so they are right even during the delay.
  const themes = useRows(all ? found : found.slice(0, 1), 1);
  return (
    <Page header={<PageHeader showBack title="Schémas et cartes" subtitle="Sciences, technologie et géographie" />}>
      <SearchField
        value={search}
        onChange={setSearch}
        hint="Rechercher un schéma…"
        found={() => found.flatMap(({ diagrams }) => diagrams).length}
      />
      {themes.map(({ theme, diagrams: own }) => (
        <section key={theme} className={css.theme}>
          <h2 className={css.title}>{theme}</h2>
          <p className="body-text">Touchez un schéma pour l'agrandir.</p>
          <div className={css.tiles}>
            {own.map((diagram) => (
              <DiagramTile key={diagram.numero} diagram={diagram} />
            ))}
          </div>
        </section>
      ))}
      {found.length === 0 && <p className={css.none}>Aucun schéma ne correspond à votre recherche.</p>}
    </Page>
  );
}

/**
 * The title is split for display only: the button's label keeps it whole, and the picture inside
 * has an empty `alt` so that it is not announced twice. Without a closing complement in brackets,
 * `complement` is undefined and its line is left out.
 */
function DiagramTile({ diagram }: { diagram: ScienceDiagram }) {
  const { navigator } = useApp();
  const [main, complement] = splitDiagramTitle(diagram.titre);
  return (
    <button
      type="button"
      className={css.tile}
      aria-label={`${diagram.titre}, agrandir`}
      onClick={() => void navigator.open(routes.scienceDiagram, { diagram })}
    >
      <span className={css.picture}>
        <DiagramPicture diagram={diagram} />
        <span className={css.enlarge}>
          <AppIcon icon={Maximize2} size={16} />
        </span>
      </span>
      <span className={css.name}>{frenchSpaces(main)}</span>
      {complement && <span className={css.complement}>{frenchSpaces(complement)}</span>}
    </button>
  );
}
