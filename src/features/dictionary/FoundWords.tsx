/*
 * Lists the words for a text, a nature or both, with a button above them that removes the nature.
 * The page around owns both values and passes them in again after each change.
 */
import { X } from 'lucide';
import { AppIcon } from '../../ui/icons/AppIcon';
import { WordRows } from '../words';
import type { Dictionary } from './dictionary';
import css from './FoundWords.module.css';
import { natures, type Nature } from './natures';

interface FoundWordsProps {
  dictionary: Dictionary;
  query: string;
  nature: Nature | undefined;
  /**
   * Takes only undefined: from here the filter can be removed, not changed.
   */
  onNature: (nature: undefined) => void;
  onOpen: (word: string) => void;
}

/** What was searched, or without a text every word of the chosen nature. */
export function FoundWords({ dictionary, query, nature, onNature, onOpen }: FoundWordsProps) {
  // A search gives at most 60 words, best matches first; the words of a nature come uncut, in
  // dictionary order.
  const words = query ? dictionary.search(query, nature) : dictionary.wordsOf(nature);
  // Without a nature no row matches, and the button is left out.
  const filter = natures.find(({ value }) => value === nature);
  return (
    <>
      {filter && (
        <button
          type="button"
          className={css.filter}
          aria-label={`Retirer le filtre ${filter.label}`}
          onClick={() => onNature(undefined)}
        >
          {filter.label} ({dictionary.wordsOf(nature).length})
          <AppIcon icon={X} size={18} />
        </button>
      )}
      <WordRows
        words={words}
        detail={dictionary.natureOf}
        onOpen={onOpen}
        nothing={`Aucun mot trouvé pour « ${query} ». Cherchez-le au singulier et au masculin, par exemple « cheval » pour « chevaux ».`}
      />
    </>
  );
}
