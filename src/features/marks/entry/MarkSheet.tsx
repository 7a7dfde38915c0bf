/*
 * Draws the sheet where the marks of one pupil are typed, one subject at a time. `SheetEntry`
 * holds the state and makes the moves; the component subscribes to its notifiers and draws again
 * when they change. Keys go to `entry.typing`, « Suivant » to `entry.next`, « Terminer » and «
 * Enregistrer » to `entry.finish`.
 */
import { Eraser } from 'lucide';
import { useRef, useState, type MouseEvent } from 'react';
import { useApp } from '../../../app';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { askToLeave } from '../../../ui/askToLeave';
import { useLeaveGuard, useNotifier, useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { Keypad } from './Keypad';
import css from './MarkSheet.module.css';
import { SheetEntry, type SheetGiven } from './sheetEntry';
import { usePress } from './usePress';

/** The marks of one pupil, one after the other, shown by `navigator.show`. */
export function MarkSheet(given: SheetGiven) {
  const { close } = useRoute();
  // Made once for each opened sheet: a new one at each render would lose what was typed. Later
  // props therefore do not reach it.
  const [entry] = useState(() => new SheetEntry(given, () => close()));
  // The results of these two calls are dropped on purpose. They make the sheet draw again, and
  // `current`, `mark`, `total` and `isLast` are then read from `entry` itself.
  useNotifier(entry.index);
  useNotifier(entry.own);
  const typed = useNotifier(entry.typing.text);
  const notice = useNotifier(entry.typing.notice);
  const busy = useNotifier(entry.typing.busy);
  const { navigator } = useApp();
  // Asks before closing only while something is typed.
  useLeaveGuard(typed !== '', () => askToLeave(navigator));
  const { current, mark, total, isLast } = entry;
  const next = usePress(isLast ? entry.finish : entry.next);
  // A ref, because it must outlast the renders between the finger coming down and the click, and
  // needs no render of its own.
  const cameDown = useRef(false);
  /** Only a finger that came down on it: the click of « Suivant », whose place it takes, would close the sheet too early. */
  const end = {
    onPointerDown: () => void (cameDown.current = true),
    // Without a pointer that came down here, the click goes to `usePress`, which has the event to
    // judge it by. A finger that landed on « Suivant » and is lifted on « Terminer » takes this
    // path.
    onClick: (event: MouseEvent) => (cameDown.current ? entry.finish() : next.onClick(event)),
  };
  // True while the stored mark is on show and nothing is typed. It brings up the button that
  // erases and the hint about replacing, which gives way to a notice if there is one; the first
  // digit typed removes both.
  const replaces = mark !== undefined && !typed;
  return (
    <Sheet label={subjectDisplayName(current.subject)}>
      <div className={css.sheet}>
        <header>
          <h2 className={css.subject} data-testid="feuille_matiere">
            {subjectDisplayName(current.subject)}
          </h2>
          <p className="body-text">
            {given.label} · sur {frenchNumber(total)}
          </p>
        </header>
        <p className={css.mark} data-testid="feuille_note">
          <strong
            aria-live="polite"
            data-typed={typed !== '' || undefined}
            data-refused={entry.typing.isRefused || undefined}
          >
            {typed || (mark === undefined ? '–' : frenchNumber(mark.value))}
          </strong>{' '}
          / {frenchNumber(total)}
        </p>
        <div className={css.line} data-quick>
          <p
            className={css.notice}
            data-error={notice?.isError}
            role={notice?.isError ? 'alert' : 'status'}
            data-testid="feuille_avis"
          >
            {notice?.text ?? (replaces && `Tapez la nouvelle note pour remplacer ${frenchNumber(mark.value)}.`)}
          </p>
          {replaces && <TextButton icon={Eraser} label="Effacer la note" onTap={entry.erase} testId="effacer_note" />}
        </div>
        <Keypad onKey={entry.typing.press} />
        <div className={css.buttons} aria-busy={busy}>
          <button
            type="button"
            className={css.next}
            data-look="outlined"
            data-quick={!isLast || undefined}
            data-testid="touche_suivant"
            {...(isLast ? end : next)}
          >
            {isLast ? 'Terminer' : 'Suivant'}
          </button>
          <TextButton look="filled" label="Enregistrer" onTap={entry.finish} testId="touche_enregistrer" />
        </div>
      </div>
    </Sheet>
  );
}
