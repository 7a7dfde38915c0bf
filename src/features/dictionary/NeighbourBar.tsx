/*
 * Steps from the open word to the one before or after it in the order of the whole dictionary,
 * whatever search or nature led there.
 */
import { BookOpen, ChevronLeft, ChevronRight } from 'lucide';
import { AppIcon } from '../../ui/icons/AppIcon';
import type { Dictionary } from './dictionary';
import css from './NeighbourBar.module.css';

interface NeighbourBarProps {
  word: string;
  dictionary: Dictionary;
  onOpen: (word: string) => void;
}

/** From the open word to those beside it in the dictionary. */
export function NeighbourBar({ word, dictionary, onOpen }: NeighbourBarProps) {
  // The first word has no previous one, the last no next one, and an unknown word neither. The
  // button is then disabled, which is what allows the `!` in its handler.
  const { previous, next } = dictionary.neighbourWords(word);
  return (
    <footer className={css.bar} data-quick>
      <button type="button" className={css.step} disabled={!previous} onClick={() => onOpen(previous!)}>
        <AppIcon icon={ChevronLeft} size={18} />
        <span className="clamped">Mot précédent</span>
      </button>
      <p className={css.word}>
        <AppIcon icon={BookOpen} size={16} />
        <span>{word}</span>
      </p>
      <button type="button" className={css.step} disabled={!next} onClick={() => onOpen(next!)}>
        <span className="clamped">Mot suivant</span>
        <AppIcon icon={ChevronRight} size={18} />
      </button>
    </footer>
  );
}
