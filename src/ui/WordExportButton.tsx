/*
 * While `busy`, a ring replaces the letter and `useTap` gets no action, but the button isn't
 * `disabled`, so it can keep the focus.
 */
import { ProgressRing } from './ProgressRing';
import { useTap, type Tap } from './useTap';
import css from './WordExportButton.module.css';

export const WordExportButton = ({ busy, onTap }: { busy: boolean; onTap: Tap }) => (
  <button
    type="button"
    className={`ink ${css.button}`}
    aria-label="Exporter en Word"
    aria-busy={busy}
    data-testid="bouton_word_accueil"
    onClick={useTap(busy ? undefined : onTap)}
  >
    {busy ? <ProgressRing size={14} stroke={2} color="#fff" /> : 'W'}
  </button>
);
