/*
 * Shows a word beside a button that speaks it, then whatever the caller passes as children, then a
 * button that opens the word. One `word` feeds the text, `ListenButton` and `onOpen`, so what is
 * heard and opened is what is shown.
 */
import { BookOpen, Sun } from 'lucide';
import type { ReactNode } from 'react';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { ListenButton } from './ListenButton';
import css from './WordOfTheDayCard.module.css';

interface WordOfTheDayCardProps {
  title: string;
  word: string;
  children?: ReactNode;
  /** « Voir la définition complète » */
  more: string;
  /**
   * Gets the word itself, not the click event.
   */
  onOpen: (word: string) => void;
}

export const WordOfTheDayCard = ({ title, word, children, more, onOpen }: WordOfTheDayCardProps) => (
  <section className={css.card}>
    <h2 className={css.title}>
      <AppIcon icon={Sun} size={22} />
      {title}
    </h2>
    <div className={css.line}>
      <p className={css.word}>{word}</p>
      <ListenButton text={word} />
    </div>
    {children}
    <button type="button" className={css.more} onClick={() => onOpen(word)}>
      <AppIcon icon={BookOpen} size={20} />
      <span>{more}</span>
      <ChevronIcon colour="currentColor" />
    </button>
  </section>
);
