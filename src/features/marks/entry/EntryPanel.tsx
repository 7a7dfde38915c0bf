/*
 * Draws the fixed part of the entry screen: a line of text, the keypad, the value being typed, and
 * the buttons to erase and to go on. Everything shown comes from the notifiers of one MarksEntry,
 * and every action goes back to that object, so the panel holds no marks of its own. A notice
 * takes the place of the usual line until it is gone.
 */
import { ArrowRight, Eraser } from 'lucide';
import { evaluationLabel, subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { useNotifier } from '../../../ui/navigator';
import { ProgressRing } from '../../../ui/ProgressRing';
import { FittedText } from '../../../ui/texts/FittedText';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './EntryPanel.module.css';
import { markAt, nextHint, totalAt } from './grid';
import { Keypad } from './Keypad';
import type { MarksEntry } from './marksEntry';
import { usePress } from './usePress';
import { AppIcon } from '../../../ui/icons/AppIcon';

/** What the thumb works with: always in reach, always as high. */
export function EntryPanel({ entry }: { entry: MarksEntry }) {
  const namesEvaluation = useNotifier(entry.namesEvaluation);
  // The grid and the cursor may both be missing, hence the checks below. Ready alone enables the
  // keypad and the next button.
  const { evaluation, grid, cursor, mode, ready } = useNotifier(entry.view);
  // Typed text decides several things at once: it replaces the dash, hides the erase button, and
  // turns "Passer" into "Suivant". A notice that marks the end takes precedence over it and shows
  // "Résultats".
  const typed = useNotifier(entry.typing.text);
  const notice = useNotifier(entry.typing.notice);
  // Swaps the arrow for a ring and disables nothing by itself.
  const busy = useNotifier(entry.typing.busy);
  // The result is spread over the next button as its props, so no onClick is written there.
  const next = usePress(entry.next);
  const subject = cursor && grid?.subjects[cursor.subject];
  const pupil = cursor && grid?.pupils[cursor.pupil];
  const name = subject && subjectDisplayName(subject.name);
  // In "matiere" mode the pupil is named before the subject; otherwise the subject stands alone.
  // The text is meaningless without a cursor, so the line below uses it only when there is one.
  const place = mode === 'matiere' ? `${pupil?.name} · ${name}` : name;
  return (
    <section className={css.panel} aria-label="Saisie de la note" data-keys>
      <p className={css.line} data-error={notice?.isError} role={notice?.isError ? 'alert' : 'status'}>
        {!notice && namesEvaluation && <strong>{evaluationLabel(evaluation)} · </strong>}
        {notice ? frenchSpaces(notice.text) : grid && cursor && place + nextHint(grid, mode, cursor)}
      </p>
      <Keypad onKey={entry.typing.press} disabled={!ready} />
      <div className={css.side}>
        <p className={css.value} data-testid="note_tapee">
          <FittedText align="center">
            <strong aria-live="polite" data-refused={entry.typing.isRefused || undefined}>
              {typed || '–'}
            </strong>{' '}
            / {grid && cursor ? frenchNumber(totalAt(grid, cursor)) : '–'}
          </FittedText>
        </p>
        <button
          type="button"
          className={css.erase}
          hidden={typed !== '' || !grid || !cursor || markAt(grid, cursor) === undefined}
          data-quick
          data-testid="effacer_note"
          onClick={entry.clearCurrentMark}
        >
          <AppIcon icon={Eraser} size={16} />
          Effacer la note
        </button>
        <button
          type="button"
          className={css.next}
          disabled={!ready}
          data-quick={!notice?.isEnd || undefined}
          data-typed={typed !== '' || undefined}
          data-testid="touche_suivant"
          {...next}
        >
          {busy ? <ProgressRing size={20} stroke={3} color="currentColor" /> : <AppIcon icon={ArrowRight} size={20} />}
          {notice?.isEnd ? 'Résultats' : typed ? 'Suivant' : 'Passer'}
        </button>
      </div>
    </section>
  );
}
