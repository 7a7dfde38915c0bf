/*
 * Holds the dictionary's one page and decides what it shows. `useLookUp` keeps the typed text, the
 * open word and the chosen nature, and the views below only report taps back to it. An open word
 * comes first and shows its entry with the bar of neighbours; otherwise a text or a nature shows
 * the list of found words, and with neither the home view appears.
 */
import { BookA } from 'lucide';
import { useApp } from '../../app';
import { askFilter } from '../../ui/dialogs/FilterSheet';
import { FilterButton } from '../../ui/fields/FilterButton';
import { SearchField } from '../../ui/fields/SearchField';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { BookmarkButton, useLookUp, useWordLists } from '../words';
import { dictionary } from './dictionary';
import { DictionaryHome } from './DictionaryHome';
import css from './DictionaryScreen.module.css';
import { EntryView } from './EntryView';
import { FoundWords } from './FoundWords';
import { natures, type Nature } from './natures';
import { NeighbourBar } from './NeighbourBar';

/** Definitions for pupils and teachers, without network. */
export default function DictionaryScreen() {
  const app = useApp();
  const opened = app.service(dictionary);
  const lists = useWordLists('dictionnaire');
  // `shown` keeps the rest of the state: the scroller of the page and the handler for typing.
  const { text, word, group: nature, open, choose, back, ...shown } = useLookUp<Nature>(lists);
  // The sheet's answer is an object, so that « Tous les mots », whose `value` is undefined, clears
  // the filter, while no answer at all leaves the present one in place.
  const chooseNature = async () => {
    const rows = natures.map((row) => ({ ...row, count: opened.wordsOf(row.value).length }));
    const title = 'Filtrer par nature';
    const chosen = await askFilter(app.navigator, { title, all: 'Tous les mots', rows, current: nature });
    if (chosen) choose(chosen.value);
  };
  // A text of spaces alone becomes empty, so the home view stays instead of a search that finds
  // nothing.
  const query = text.trim();
  // The content's key is the open word, or else nature and query together, so each new search
  // counts as new content. The search field gets no number of results while a word is open, since
  // the field then holds that word and not a search.
  return (
    <Page
      scroller={shown.scroller}
      contentKey={word ?? `${nature} ${query}`}
      header={
        <>
          <PageHeader
            showBack
            onBack={back}
            title="Dictionnaire"
            subtitle="Recherchez un mot et découvrez sa définition."
            actions={
              word ? (
                <BookmarkButton marked={lists.favourites.includes(word)} onTap={() => lists.toggleFavourite(word)} />
              ) : (
                <AccentIconTile icon={BookA} size={48} />
              )
            }
          />
          <div className={css.search}>
            <SearchField
              value={text}
              onChange={shown.type}
              hint="Rechercher un mot…"
              found={() => (word ? undefined : opened.search(query, nature).length)}
              testId="recherche_dictionnaire"
            />
            <FilterButton label="Filtrer par nature" active={!!nature} onTap={chooseNature} />
          </div>
        </>
      }
      footer={word && <NeighbourBar word={word} dictionary={opened} onOpen={open} />}
    >
      {word ? (
        <EntryView word={word} dictionary={opened} />
      ) : query || nature ? (
        <FoundWords dictionary={opened} query={query} nature={nature} onNature={choose} onOpen={open} />
      ) : (
        <DictionaryHome dictionary={opened} lists={lists} onNature={choose} onOpen={open} />
      )}
    </Page>
  );
}
