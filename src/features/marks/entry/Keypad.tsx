/*
 * Draws the keys of `keypadRows` as one group of buttons and hands the pressed one to `onKey`. The
 * keypad is memoised, so a caller that passes a new `onKey` at each render makes it draw again for
 * nothing.
 */
import { Delete } from 'lucide';
import { memo } from 'react';
import { keypadRows, type Key } from './keypad';
import css from './Keypad.module.css';
import { usePress } from './usePress';
import { AppIcon } from '../../../ui/icons/AppIcon';

interface KeypadProps {
  onKey: (key: Key) => void;
  disabled?: boolean;
}

/** Digits and half points under the thumb; the phone's own keyboard never comes up. */
export const Keypad = memo(({ onKey, disabled = false }: KeypadProps) => (
  <div className={css.keypad} data-quick role="group" aria-label="Clavier">
    {keypadRows.flat().map((key) => (
      <KeypadKey key={key} name={key} onKey={onKey} disabled={disabled} />
    ))}
  </div>
));

function KeypadKey({ name, onKey, disabled }: { name: Key } & Required<KeypadProps>) {
  const press = usePress(() => onKey(name));
  // This key shows an icon without text, so it needs a spoken name; `,5` gets one because its text
  // reads badly aloud. The others are read as they are written.
  const erases = name === 'effacer';
  return (
    <button
      type="button"
      className={css.key}
      disabled={disabled}
      aria-label={erases ? 'Effacer le dernier chiffre' : name === ',5' ? 'et demi' : undefined}
      data-testid={`touche_${name}`}
      {...press}
    >
      {erases ? <AppIcon icon={Delete} size={22} /> : name}
    </button>
  );
}
