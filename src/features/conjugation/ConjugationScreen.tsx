import { CaseSensitive } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { SearchField } from '../../ui/fields/SearchField';
import { useBackCloses } from '../../ui/fields/useBackCloses';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { BookmarkButton, useWordLists, WordRows } from '../words';
import { ConjugationHome } from './ConjugationHome';
import css from './ConjugationScreen.module.css';
import { conjugation, type VerbGroup } from './conjugator';
import { GroupPage } from './GroupPage';
import { VerbPage } from './VerbPage';

/** All forms of French verbs, without network. */
export default function ConjugationScreen() {
  const app = useApp();
  const { value: conjugator, failure, retry } = useLoaded(() => app.service(conjugation).load());
  const [text, setText] = useState('');
  const [verb, setVerb] = useState<string>();
  const [group, setGroup] = useState<VerbGroup>();
  const lists = useWordLists('conjugueur');

  const type = (typed: string) => {
    setText(typed);
    if (typed.trim()) setGroup(undefined);
    if (typed.trim().toLowerCase() !== verb) setVerb(undefined);
  };
  const open = (chosen: string) => {
    setVerb(chosen);
    setText(chosen);
    setGroup(undefined);
    lists.remember(chosen);
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur(); // the keyboard hides the forms
  };
  const leaveGroup = () => setGroup(undefined);
  useBackCloses(!!group, leaveGroup);
  const results = conjugator && !verb ? conjugator.searchVerbs(text) : [];
  return (
    <Page
      contentKey={verb ?? group?.toString() ?? (results.length > 0 ? text : 'home')}
      header={
        <>
          <PageHeader
            showBack
            onBack={group && leaveGroup}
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
                onChange={type}
                hint="Verbe à l'infinitif…"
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
      ) : results.length > 0 ? (
        <WordRows words={results} onOpen={open} />
      ) : verb ? (
        <VerbPage key={verb} verb={verb} conjugator={conjugator} />
      ) : group ? (
        <GroupPage group={group} conjugator={conjugator} onOpen={open} onClose={leaveGroup} />
      ) : (
        <ConjugationHome conjugator={conjugator} lists={lists} onGroup={setGroup} onOpen={open} />
      )}
    </Page>
  );
}
