import { Search, X } from 'lucide';
import { useEffect, useState, type ReactNode } from 'react';
import { counted } from '../../core/numbers';
import { IconButton } from '../IconButton';
import { AppIcon } from '../icons/AppIcon';
import { useRoute } from '../navigation/useRoute';
import css from './SearchField.module.css';
import { useControlled } from './useControlled';
import { useFocusAtOpening } from './useFocusAtOpening';

export interface SearchFieldProps {
  value: string;
  onChange: (text: string) => void;
  hint: string;
  /** How many were found: asked once typing pauses, and told to who can't see them. */
  found: () => number | undefined;
  /** At the right end while the field is empty, such as a filter button. */
  trailing?: ReactNode;
  /** The field can be put away, which empties it. */
  onClose?: () => void;
  compact?: boolean;
  takesFocus?: boolean;
  /** The keyboard's search key. */
  onSubmit?: () => void;
  testId?: string;
}

export function SearchField(props: SearchFieldProps) {
  const { value, onChange, hint, found, trailing, onClose, compact, takesFocus, onSubmit, testId } = props;
  const input = useFocusAtOpening<HTMLInputElement>(takesFocus);
  const change = useControlled(onChange);
  const clear = () => {
    onChange('');
    input.current?.focus();
  };
  return (
    <div className={css.box} role="search" data-compact={compact || undefined}>
      <span className={css.icon}>
        <AppIcon icon={Search} size={compact ? 19 : 24} colour="var(--text-muted)" />
      </span>
      <input
        ref={input}
        className={css.input}
        value={value}
        placeholder={hint}
        aria-label={hint}
        enterKeyHint="search"
        autoComplete="off"
        autoCapitalize="none"
        data-testid={testId}
        onChange={(event) => change(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
          event.currentTarget.blur(); // the phone's keyboard lies over what was found
          onSubmit?.();
        }}
      />
      {onClose ? (
        <IconButton icon={X} size={18} label="Fermer la recherche" onTap={onClose} />
      ) : value ? (
        <IconButton icon={X} size={18} label="Effacer" onTap={clear} />
      ) : (
        trailing
      )}
      <FoundSpoken found={value.trim() ? found : undefined} />
    </div>
  );
}

function FoundSpoken({ found }: { found: SearchFieldProps['found'] | undefined }) {
  const { clock } = useRoute().navigator.phone;
  const [told, setTold] = useState('');
  const tell = () => {
    const count = found?.();
    setTold(count === undefined ? '' : count > 0 ? counted(count, 'résultat') : 'Aucun résultat');
  };
  useEffect(() => clock.after(1000, tell)); // begins anew with each letter
  return (
    <span role="status" className="spoken">
      {told}
    </span>
  );
}
