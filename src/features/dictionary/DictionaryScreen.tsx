import { BookA } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { askFilter } from '../../ui/dialogs/FilterSheet';
import { useBackCloses } from '../../ui/fields/useBackCloses';
import { FilterButton } from '../../ui/fields/FilterButton';
import { SearchField } from '../../ui/fields/SearchField';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { BookmarkButton, useWordLists } from '../words';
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
  const [text, setText] = useState('');
  const [openWord, setOpenWord] = useState<string>();
  /** What stood in the search field when the first word was opened. */
  const [searched, setSearched] = useState('');
  const [nature, setNature] = useState<Nature>();
  const lists = useWordLists('dictionnaire');

  const type = (typed: string) => {
    setText(typed);
    if (typed.trim().toLowerCase() !== openWord?.toLowerCase()) setOpenWord(undefined);
  };
  const open = (word: string) => {
    if (!openWord) setSearched(text);
    setOpenWord(word);
    setText(word);
    lists.remember(word);
  };
  /** Back to the list that the word was chosen from. */
  const leaveWord = () => {
    if (!openWord) return; // typing has closed it
    setOpenWord(undefined);
    setText(searched);
  };
  useBackCloses(!!openWord, leaveWord);
  const chooseNature = async () => {
    const rows = natures.map((row) => ({ ...row, count: opened.wordsOf(row.value).length }));
    const title = 'Filtrer par nature';
    const chosen = await askFilter(app.navigator, { title, all: 'Tous les mots', rows, current: nature });
    if (chosen) setNature(chosen.value);
  };
  const query = text.trim();
  return (
    <Page
      contentKey={openWord ?? `${nature} ${query}`}
      header={
        <>
          <PageHeader
            showBack
            onBack={openWord ? leaveWord : undefined}
            title="Dictionnaire"
            subtitle="Recherchez un mot et découvrez sa définition."
            actions={
              openWord ? (
                <BookmarkButton
                  marked={lists.favourites.includes(openWord)}
                  onTap={() => lists.toggleFavourite(openWord)}
                />
              ) : (
                <AccentIconTile icon={BookA} size={48} />
              )
            }
          />
          <div className={css.search}>
            <SearchField value={text} onChange={type} hint="Rechercher un mot…" testId="recherche_dictionnaire" />
            <FilterButton label="Filtrer par nature" active={!!nature} onTap={chooseNature} />
          </div>
        </>
      }
      footer={openWord && <NeighbourBar word={openWord} dictionary={opened} onOpen={open} />}
    >
      {openWord ? (
        <EntryView word={openWord} dictionary={opened} />
      ) : query || nature ? (
        <FoundWords dictionary={opened} query={query} nature={nature} onNature={setNature} onOpen={open} />
      ) : (
        <DictionaryHome dictionary={opened} lists={lists} onNature={setNature} onOpen={open} />
      )}
    </Page>
  );
}
