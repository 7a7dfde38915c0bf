/*
 * Draws the answer to a search: a hint below two characters, else a row that takes the text on to
 * the teacher's sheets, followed by one card per category. The list and its rows are memoised, so
 * `onOpen` must keep its identity from one render to the next, or each letter typed would redraw
 * them all. The parent does the searching and grouping; here the results are only cut to length.
 */
import { FileSearch, Search } from 'lucide';
import { memo } from 'react';
import { counted } from '../../core/numbers';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { TapArea } from '../../ui/cards/TapArea';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { Findable, ResultGroup } from './results';
import css from './SearchResults.module.css';

/**
 * Limits the rows, not the count in the heading: for twelve pupils the heading says 12, eight rows
 * stand below it, and the last line tells of 4 others.
 */
const shownAtMost = 8;

interface SearchResultsProps {
  searched: string;
  groups: readonly ResultGroup[];
  /**
   * True until the first full list is there. « Aucun résultat » is held back meanwhile, as pupils
   * or documents may still turn up.
   */
  loading: boolean;
  onOpen: (result: Findable) => Promise<void>;
}

/**
 * The parent renders at once for each letter, but `searched` and `groups` follow later; memo lets
 * that first render pass this list by.
 */
export const SearchResults = memo(function SearchResults(given: SearchResultsProps) {
  const { searched, groups, loading, onOpen } = given;
  // The same limit of two as in the parent, which hands over no groups below it; without this
  // branch a single letter would be answered with « Aucun résultat ».
  if (searched.length < 2)
    return (
      <div className={css.hint}>
        <AppIcon icon={Search} size={40} />
        <p>
          {frenchSpaces(
            'Tapez au moins deux lettres.\nOutils, élèves de vos classes, documents gardés et leçons du programme de votre classe ; même sans connexion.',
          )}
        </p>
      </div>
    );
  // The row for the sheets stands even where no group was found, since the sheets are not among
  // the things searched here.
  return (
    <>
      <SearchInSheets searched={searched} />
      {groups.map(({ category, results }) => (
        <section key={category}>
          <h2 className={css.category}>
            {category} ({results.length})
          </h2>
          <SurfaceCard compact padding={0}>
            {results.slice(0, shownAtMost).map((result, position) => (
              <Result key={position} result={result} onOpen={onOpen} />
            ))}
          </SurfaceCard>
          {results.length > shownAtMost && (
            <p className={css.more}>
              … et {counted(results.length - shownAtMost, 'autre')}&nbsp;: précisez votre recherche.
            </p>
          )}
        </section>
      ))}
      {groups.length === 0 && !loading && (
        <p className={css.none}>{frenchSpaces(`Aucun résultat pour « ${searched} ».`)}</p>
      )}
    </>
  );
});

/**
 * Without `open` the row has neither a tap handler nor a chevron and just shows its text. The
 * testId is made of category and title, so two results of the same name share it.
 */
const Result = memo(function Result({ result, onOpen }: { result: Findable; onOpen: SearchResultsProps['onOpen'] }) {
  const { category, title, subtitle, icon, open } = result;
  return (
    <TapArea onTap={open && (() => onOpen(result))} testId={`recherche_${category}_${title}`}>
      <span className={css.result}>
        <AppIcon icon={icon} size={22} colour="var(--accent)" />
        <span className={css.texts}>
          <span className={css.title}>{frenchSpaces(title)}</span>
          {subtitle && <span className={css.subtitle}>{subtitle}</span>}
        </span>
        {open && <ChevronIcon size={20} />}
      </span>
    </TapArea>
  );
});

/** « Mes fiches » is asked for itself: the sheets lie at the backend too. */
function SearchInSheets({ searched }: { searched: string }) {
  // Nothing is searched in this row: it only hands the text over to the sheets' own screen.
  const { navigator } = useApp();
  return (
    <SurfaceCard compact padding={0}>
      <TapArea onTap={() => navigator.open(routes.mySheets, { search: searched })} testId="recherche_dans_fiches">
        <span className={css.result}>
          <AppIcon icon={FileSearch} size={22} colour="var(--accent)" />
          <span className={css.texts}>{frenchSpaces(`Chercher « ${searched} » dans mes fiches`)}</span>
          <ChevronIcon size={20} />
        </span>
      </TapArea>
    </SurfaceCard>
  );
}
