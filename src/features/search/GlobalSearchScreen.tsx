/*
 * Keeps one list of findable things in memory and filters it by what is typed or said. The list is
 * read when the screen opens and again after each opened result has ended; until the first reading
 * is done, the static tools and screens stand in for it. The text passes through a deferred value
 * to the matcher, then into groups by category, which SearchResults draws.
 */
import { ArrowLeft } from 'lucide';
import { useCallback, useDeferredValue, useEffect, useMemo, useState } from 'react';
import { useApp } from '../../app';
import { searchIn } from '../../core/searchText';
import { SearchField } from '../../ui/fields/SearchField';
import { IconButton } from '../../ui/IconButton';
import { useLikelyScreens, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { ProgressBar } from '../../ui/states/ProgressBar';
import { groupResults, type Findable } from './results';
import { staticEntries } from './screens';
import css from './GlobalSearchScreen.module.css';
import { findables } from './sources';
import { SearchResults } from './SearchResults';
import { useVoiceSearch, VoiceSearchButton } from './voiceSearch';

/** One search for the tools, the screens, the pupils, the documents and the lessons; all of it without network. */
export default function GlobalSearchScreen({ searched: given = '' }: { searched?: string }) {
  const app = useApp();
  const { back } = useRoute();
  // Undefined only until the first reading ends. A later reading doesn't clear it, so the old list
  // serves until the new one replaces it whole.
  const [all, setAll] = useState<readonly Findable[]>();
  const [query, setQuery] = useState(given);
  const voice = useVoiceSearch(setQuery);
  // Taken out because it keeps its identity while `voice` is a new object at each render; `open`,
  // and the rows that depend on it, thus stay the same.
  const { stop } = voice;

  const load = useCallback(() => findables(app).then(setAll), [app]);
  useEffect(() => void load(), [load]);

  // The matcher is prepared once per list, not once per letter.
  const find = useMemo(() => searchIn(all ?? staticEntries), [all]);
  // The letter is shown first, and the next one need not wait for the results of the last.
  const searched = useDeferredValue(query.trim());
  // Counted after trimming: « x » between spaces is one character and finds nothing.
  const groups = useMemo(() => (searched.length < 2 ? [] : groupResults(find(searched))), [find, searched]);
  // The first three results, in the order shown, that have a `to`; the others are skipped and take
  // up none of the three places.
  useLikelyScreens(
    useMemo(() => groups.flatMap(({ results }) => results.flatMap(({ to }) => to ?? [])).slice(0, 3), [groups]),
  );
  // Listening ends first, else words heard late would overwrite what is being typed.
  const type = (text: string) => {
    stop();
    setQuery(text);
  };
  // `result.open` ends when the teacher is back, so the list is read again only after any change
  // made on the opened screen.
  const open = useCallback(
    async (result: Findable) => {
      stop();
      await result.open?.(app);
      void load(); // a name was corrected, a document deleted… The next result may be tapped meanwhile.
    },
    [app, load, stop],
  );
  return (
    <Page
      header={
        <header className={css.bar}>
          <h1 className="spoken">Recherche</h1>
          <IconButton icon={ArrowLeft} size={26} label="Retour" onTap={back} />
          <div className={css.field}>
            <SearchField
              takesFocus={!given}
              value={query}
              onChange={type}
              hint="Outil, élève, leçon…"
              found={() => (searched.length < 2 ? undefined : groups.flatMap(({ results }) => results).length)}
              trailing={<VoiceSearchButton voice={voice} />}
              testId="recherche_champ"
            />
          </div>
        </header>
      }
    >
      {!all && <ProgressBar height={2} />}
      <SearchResults searched={searched} groups={groups} loading={!all} onOpen={open} />
    </Page>
  );
}
