/*
 * Lays out one card per entry of `cards`: a header, then either chips for the words or the `empty`
 * text. Nothing is stored here, so the caller's arrays decide what is shown, and a tap on a chip
 * hands its word to `onOpen`. Titles serve as React keys and so must differ between cards, as must
 * the words within one card.
 */
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { ThemedChip } from '../../ui/choices/ThemedChip';
import type { Tint } from '../../ui/tints';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import type { Icon } from '../../ui/icons/AppIcon';
import css from './WordListCards.module.css';

/**
 * A longer list is cut at its end: of 8 words the last 2 get no chip.
 */
const mostShown = 6;

export interface WordListCard {
  readonly title: string;
  readonly subtitle: string;
  readonly icon: Icon;
  readonly tint: Tint;
  readonly words: readonly string[];
  /** In place of no words. */
  readonly empty: string;
}

/** Side by side where the screen has room for both. */
export const WordListCards = ({
  cards,
  onOpen,
}: {
  cards: readonly WordListCard[];
  onOpen: (word: string) => void;
}) => (
  <div className={css.cards}>
    {cards.map(({ title, subtitle, icon, tint, words, empty }) => (
      <SurfaceCard key={title}>
        <section className={css.card}>
          <header className={css.header}>
            <AccentIconTile icon={icon} tint={tint} size={34} />
            <div className={css.titles}>
              <h2 className={css.title}>{title}</h2>
              <p className={css.subtitle}>{subtitle}</p>
            </div>
          </header>
          {words.length === 0 ? (
            <p className="body-text">{empty}</p>
          ) : (
            <div className={css.words}>
              {words.slice(0, mostShown).map((word) => (
                <ThemedChip key={word} compact label={word} selected={false} onSelect={() => onOpen(word)} />
              ))}
            </div>
          )}
        </section>
      </SurfaceCard>
    ))}
  </div>
);
