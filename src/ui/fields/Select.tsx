/*
 * Draws a button that looks like a field and, once pressed, a list of choices whose code is loaded
 * apart. What is seen depends on two states, `open` and the loaded `List`: the list is drawn only
 * when both are set, so a press made before the code has come is kept and answered on arrival. A
 * choice goes straight to `onChange`; the end of the list comes back through `closed`, which
 * unmounts it and returns the focus.
 */
import { ChevronDown } from 'lucide';
import { useEffect, useId, useRef, useState } from 'react';
import type { Option } from '../choices/ChoiceGroup';
import { AppIcon } from '../icons/AppIcon';
import { useRoute } from '../navigation/useRoute';
import { describedBy, FieldFrame, type FieldDecoration, type FieldName } from './FieldFrame';
import css from './Select.module.css';
import type { SelectList } from './SelectList';
import { useLikelyScreens } from '../navigation/useLikelyScreens';

export type SelectProps<T> = SelectGiven<T> & FieldName;
interface SelectGiven<T> extends FieldDecoration {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  /** Shown while nothing is chosen. */
  hint?: string;
  testId?: string;
}

/** A screen does not wait for its lists; one that did not come is asked for again when it is to open. */
const list = [{ load: () => import('./SelectList') }] as const;

/** A field that opens the list of its choices. */
export function Select<T>(props: SelectProps<T>) {
  const { options, value, onChange, hint = 'Choisir', name } = props;
  const id = useId();
  const box = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const [List, setList] = useState<typeof SelectList>();
  // Where this turns true under an open list, the list receives no options and closes by itself.
  const disabled = props.disabled || options.length === 0;
  // Compared by identity: an object with the same content but built anew is not found, and the
  // hint is shown.
  const chosen = options.find((option) => option.value === value);
  const { navigator, id: route } = useRoute();
  // Called when the list has finished closing, not at the moment of the choice.
  const closed = () => {
    setOpen(false);
    // Not from a question that the choice has brought up.
    if (navigator.top === route) button.current?.focus({ preventScroll: true });
  };
  useLikelyScreens(list);
  // A failed load sets `open` back to false, so the next press changes it again and starts another
  // attempt. The component is wrapped in a function because a state setter would call a bare one
  // as an updater.
  useEffect(() => {
    if (open && !List)
      list[0].load().then(
        (code) => setList(() => code.SelectList),
        () => setOpen(false),
      );
  }, [List, open]);
  return (
    <>
      <FieldFrame {...props} disabled={disabled} id={id} box={box}>
        <button
          ref={button}
          type="button"
          role="combobox"
          id={id}
          className={css.field}
          aria-label={name}
          aria-controls={`${id}-list`}
          aria-haspopup="listbox"
          aria-expanded={open}
          disabled={disabled}
          data-empty={!chosen || undefined}
          data-testid={props.testId}
          onClick={() => setOpen(true)}
          onKeyDown={(event) => {
            // Enter and Space need nothing here: on a button they arrive as a click.
            if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
            // Otherwise the arrow would scroll the page too.
            event.preventDefault();
            setOpen(true);
          }}
          {...describedBy(id, props)}
        >
          <span className={css.value} data-empty={!chosen || undefined}>
            {chosen?.label ?? hint}
          </span>
          <AppIcon icon={ChevronDown} size={20} colour="var(--text-muted)" />
        </button>
      </FieldFrame>
      {open && List && (
        <List
          id={`${id}-list`}
          name={name ?? props.label}
          field={box}
          options={props.disabled ? [] : options}
          value={chosen?.value}
          onChoose={onChange}
          onClosed={closed}
        />
      )}
    </>
  );
}
