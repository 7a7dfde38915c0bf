/*
 * Shows what the dictionary offers before anything is searched: a word of the day, the words
 * looked up lately, the bookmarked ones and a button for each nature. Words and counts come from
 * the list that is there at once, while the definition of the day's word has to be read, so the
 * page waits for that one entry. Nothing is changed here: a tapped word or nature goes to the
 * caller through `onOpen` and `onNature`, and the caller then shows something else.
 */
import { Bookmark, CloudOff, History } from 'lucide';
import { useApp } from '../../app';
import { groupThousands } from '../../core/numbers';
import { SectionCard } from '../../ui/cards/SectionCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { Illustration } from '../../ui/icons/Illustration';
import { DrawnNext } from '../../ui/pages/DrawnNext';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { FittedText } from '../../ui/texts/FittedText';
import { WordListCards, wordOfTheDay, WordOfTheDayCard, type WordLists } from '../words';
import type { Dictionary } from './dictionary';
import css from './DictionaryHome.module.css';
import { natures, type Nature } from './natures';
import { useEntry } from './useEntry';

interface DictionaryHomeProps {
  dictionary: Dictionary;
  lists: WordLists;
  /**
   * Sets the filter of the page around, which then lists the words of that nature in place of this
   * view.
   */
  onNature: (nature: Nature) => void;
  onOpen: (word: string) => void;
}

/**
 * The narrow no-break space keeps a number such as 5 000 on one line.
 */
const countText = (count: number) => groupThousands(String(count), '\u202f');

export function DictionaryHome({ dictionary, lists, onNature, onOpen }: DictionaryHomeProps) {
  const { clock } = useApp().platform;
  // The day alone decides the word, so everyone sees the same one. 7919 is the step from one day's
  // word to the next, wrapped round the length of the list. An answer is certain, because
  // splitting the word list gives at least one element and `wordOfTheDay` answers nothing only for
  // an empty list.
  const today = wordOfTheDay(dictionary.words, clock.today(), 7919)!;
  const { loading, value: entry } = useEntry(dictionary, today);
  if (loading) return <LoadingOrErrorPanel />;
  // Without an entry, or with one that has no definitions, the card still shows the word and its
  // link.
  const definition = entry?.definitions?.[0];
  // The lists are kept apart from the dictionary and may name words that it doesn't have; opening
  // one of those would only lead to the message that the word can't be found.
  const known = (words: readonly string[]) => words.filter((word) => dictionary.has(word));
  return (
    <>
      <div className={css.welcome}>
        <Illustration name="illus_dictionnaire.png" height={150} align="center" />
        <p>Explorez, comprenez, enrichissez votre vocabulaire.</p>
        <p className={css.offline}>
          <AppIcon icon={CloudOff} size={18} />
          <span>{countText(dictionary.words.length)} mots disponibles hors connexion.</span>
        </p>
      </div>
      <WordOfTheDayCard title="Mot du jour" word={today} more="Voir la définition complète" onOpen={onOpen}>
        {definition && <p className={css.definition}>{definition}</p>}
      </WordOfTheDayCard>
      <WordListCards
        onOpen={onOpen}
        cards={[
          {
            title: 'Recherches récentes',
            subtitle: 'Vos derniers mots consultés',
            icon: History,
            tint: 'vert',
            words: known(lists.recent),
            empty: "Aucun mot consulté pour l'instant.",
          },
          {
            title: 'Mes favoris',
            subtitle: 'Vos mots enregistrés',
            icon: Bookmark,
            tint: 'miel',
            words: known(lists.favourites),
            empty: "Touchez le signet d'un mot pour l'ajouter.",
          },
        ]}
      />
      <DrawnNext>
        <Natures dictionary={dictionary} onNature={onNature} />
      </DrawnNext>
    </>
  );
}

const Natures = ({ dictionary, onNature }: Pick<DictionaryHomeProps, 'dictionary' | 'onNature'>) => (
  <SectionCard title="Explorer par nature" subtitle="Noms, verbes, adjectifs… du dictionnaire">
    <div className={css.natures}>
      {natures.map(({ value, label, icon, tint }) => {
        // The first call sorts all words into their natures and keeps the groups, so the later
        // calls only look one up. A nature without words keeps its button, but disabled.
        const count = dictionary.wordsOf(value).length;
        return (
          <button
            key={value}
            type="button"
            className={css.nature}
            style={{ background: `var(--${tint}-pale)`, color: `var(--${tint})` }}
            disabled={count === 0}
            onClick={() => onNature(value)}
          >
            <AppIcon icon={icon} size={26} />
            <span className={css.label}>
              <FittedText align="center">{label}</FittedText>
            </span>
            <span className={css.count}>{countText(count)}</span>
          </button>
        );
      })}
    </div>
  </SectionCard>
);
