/*
 * Loads the conjugation engine and shows one of five views. The order of the tests decides which:
 * loading or failure, then search results, then a verb, then a group, and the home page when
 * nothing is asked. `useLookUp` holds the text, the opened verb, the group and the way back. The
 * text as typed is kept here as well, because opening a verb replaces what the field shows.
 */
import { CaseSensitive } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { withoutPronoun } from '../../core/frenchWords';
import { NoteBox } from '../../ui/cards/NoteBox';
import { SearchField } from '../../ui/fields/SearchField';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { BookmarkButton, useLookUp, useWordLists, WordRows } from '../words';
import { ConjugationHome } from './ConjugationHome';
import css from './ConjugationScreen.module.css';
import { conjugation, type VerbGroup } from './conjugator';
import { GroupPage } from './GroupPage';
import { VerbPage } from './VerbPage';

const plainVerbText =
  "Le verbe est montré sans son pronom. Avec « se », ajoutez le pronom et prenez l'auxiliaire « être » : je me lave, je me suis lavé(e).";

/** All forms of French verbs, without network. */
export default function ConjugationScreen() {
  const app = useApp();
  // The service keeps one engine, so opening the screen again reads no file. It drops a failed
  // reading, which is what lets `retry` start a new one.
  const { value: conjugator, failure, retry } = useLoaded(() => app.service(conjugation).load());
  const lists = useWordLists('conjugueur');
  const { text, word: verb, group, open, choose, back, ...shown } = useLookUp<VerbGroup>(lists);
  // While a verb is open the field holds its name. That must not count as a search, since results
  // are tested before the verb and would hide its page.
  const query = verb ? '' : text.trim();
  /** Typed with its pronoun, in the field or before this verb was opened. */
  const [asked, setAsked] = useState('');
  // « se laver » becomes « laver » and so differs. This relies on `withoutPronoun` answering in
  // trimmed lower case; otherwise a capital letter alone would pass for a pronoun.
  const isPronominal = withoutPronoun(asked) !== asked.trim().toLowerCase();
  // Empty until the engine is there, and for an empty query.
  const results = conjugator?.searchVerbs(query) ?? [];
  return (
    <Page
      scroller={shown.scroller}
      contentKey={verb ?? `${group} ${query}`}
      header={
        <>
          <PageHeader
            showBack
            onBack={back}
            title="Conjugueur"
            subtitle="Retrouvez les formes de vos verbes."
            actions={
              verb ? (
                <BookmarkButton marked={lists.favourites.includes(verb)} onTap={() => lists.toggleFavourite(verb)} />
              ) : (
                <AccentIconTile icon={CaseSensitive} size={48} />
              )
            }
          />
          {conjugator && (
            <div className={css.search}>
              <SearchField
                value={text}
                onChange={(typed) => {
                  // Only typing changes it: opening « laver » from the results for « se laver »
                  // leaves it as it was, so the note stays above the verb.
                  setAsked(typed);
                  shown.type(typed);
                }}
                hint="Verbe à l'infinitif…"
                found={() => (verb ? undefined : results.length)}
                onSubmit={() => results[0] && open(results[0])}
                testId="recherche_verbe"
              />
            </div>
          )}
        </>
      }
    >
      {!conjugator ? (
        <LoadingOrErrorPanel message={failure && 'Impossible de charger les données de conjugaison.'} onRetry={retry} />
      ) : query ? (
        <>
          {isPronominal && results.length > 0 && <NoteBox text={plainVerbText} />}
          <WordRows
            words={results}
            onOpen={open}
            nothing={`Aucun verbe trouvé pour « ${query} ». ${isPronominal ? "Les verbes qui n'existent qu'avec « se » ne sont pas dans le conjugueur." : 'Tapez son infinitif, par exemple « finir ».'}`}
          />
        </>
      ) : verb ? (
        <>
          {isPronominal && <NoteBox text={plainVerbText} />}
          <VerbPage key={verb} verb={verb} conjugator={conjugator} />
        </>
      ) : group ? (
        <GroupPage group={group} conjugator={conjugator} onOpen={open} onClose={() => choose(undefined)} />
      ) : (
        <ConjugationHome conjugator={conjugator} lists={lists} onGroup={choose} onOpen={open} />
      )}
    </Page>
  );
}
