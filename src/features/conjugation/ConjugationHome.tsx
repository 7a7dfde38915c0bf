/*
 * Renders the start page of the verb tool: a verb of the day, the recent and favourite verbs, and
 * a button for each group. It keeps no state; the engine and the lists come from the parent, which
 * learns of a tap through `onOpen` or `onGroup`.
 */
import { Bookmark, History } from 'lucide';
import { useApp } from '../../app';
import { SectionCard } from '../../ui/cards/SectionCard';
import { tintAt } from '../../ui/tints';
import { Illustration } from '../../ui/icons/Illustration';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { WordListCards, wordOfTheDay, WordOfTheDayCard, type WordLists } from '../words';
import css from './ConjugationHome.module.css';
import type { ConjugationEngine, VerbGroup } from './conjugator';
import { describeVerb, groupLabel } from './lines';

interface ConjugationHomeProps {
  conjugator: ConjugationEngine;
  /**
   * As stored, so they may name verbs that the engine lacks; these are filtered out before they
   * are shown.
   */
  lists: WordLists;
  onGroup: (group: VerbGroup) => void;
  onOpen: (verb: string) => void;
}

/**
 * The number is both what `onGroup` receives and what picks the button's tint. The endings are
 * only a label: `groupOf` decides, and puts « aller » into group 3 despite its -er.
 */
const groups: readonly (readonly [VerbGroup, endings: string])[] = [
  [1, '-er'],
  [2, '-ir'],
  [3, '-ir, -re, -oir…'],
];

/**
 * `verbExists` is handed to `filter` without its object, which works because it is an arrow
 * function held in a field; as an ordinary method it would lose `this`.
 */
export function ConjugationHome({ conjugator, lists, onGroup, onOpen }: ConjugationHomeProps) {
  // The date is read at each render. Where no verb comes back, the card is left out.
  const today = wordOfTheDay(conjugator.allVerbs, useApp().platform.clock.today(), 4099);
  return (
    <>
      <div className={css.welcome}>
        <Illustration name="illus_conjugueur.png" height={150} align="center" />
        <p>Trouvez rapidement toutes les formes d'un verbe.</p>
      </div>
      {today && (
        <WordOfTheDayCard title="Verbe du jour" word={today} more="Voir toute la conjugaison" onOpen={onOpen}>
          <p className="body-text">{describeVerb(conjugator, today)}</p>
        </WordOfTheDayCard>
      )}
      <WordListCards
        onOpen={onOpen}
        cards={[
          {
            title: 'Récents',
            subtitle: 'Vos derniers verbes consultés',
            icon: History,
            tint: 'vert',
            words: lists.recent.filter(conjugator.verbExists),
            empty: "Aucun verbe consulté pour l'instant.",
          },
          {
            title: 'Favoris',
            subtitle: 'Vos verbes enregistrés',
            icon: Bookmark,
            tint: 'miel',
            words: lists.favourites.filter(conjugator.verbExists),
            empty: "Touchez le signet d'un verbe pour l'ajouter.",
          },
        ]}
      />
      <SectionCard title="Explorer par groupe" subtitle="Découvrez les verbes par famille.">
        <div className={css.groups}>
          {groups.map(([group, endings]) => (
            <button
              key={group}
              type="button"
              className={css.group}
              style={{ background: `var(--${tintAt(group)}-pale)`, color: `var(--${tintAt(group)})` }}
              onClick={() => onGroup(group)}
            >
              <span className={css.label}>{groupLabel(group)}</span>
              <span className={css.endings}>{frenchSpaces(endings)}</span>
            </button>
          ))}
        </div>
      </SectionCard>
    </>
  );
}
