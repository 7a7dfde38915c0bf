import { Select as Base } from '@base-ui/react/select';
import { Check, ChevronDown } from 'lucide-react';
import { useId, useRef, useState } from 'react';
import type { Option } from '../choices/ChoiceGroup';
import { AppIcon } from '../icons/AppIcon';
import { usePortal } from '../navigator';
import { describedBy, FieldFrame, type FieldDecoration } from './FieldFrame';
import css from './Select.module.css';
import { useBackCloses } from './useBackCloses';

export interface SelectProps<T> extends FieldDecoration {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  /** Shown while nothing is chosen. */
  hint?: string;
  /** What a screen reader says where the field has no label of its own. */
  name?: string;
  minHeight?: number;
  testId?: string;
}

/** A field that opens the list of its choices. */
export function Select<T>(props: SelectProps<T>) {
  const { options, value, onChange, hint = 'Choisir', name, minHeight } = props;
  const id = useId();
  const portal = usePortal();
  const box = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  const disabled = props.disabled || options.length === 0;
  useBackCloses(open && !disabled, () => setOpen(false));
  const chosen = options.find((option) => option.value === value);
  return (
    <Base.Root
      items={options}
      value={chosen?.value ?? null}
      onValueChange={(next) => onChange(next as T)}
      // A list that can no longer answer closes by itself.
      open={open && !disabled}
      onOpenChange={setOpen}
      disabled={disabled}
    >
      <FieldFrame {...props} disabled={disabled} id={id} box={box}>
        <Base.Trigger
          id={id}
          className={css.field!}
          style={{ minHeight }}
          aria-label={name}
          data-testid={props.testId}
          {...describedBy(id, props)}
        >
          <span className={css.value} data-empty={!chosen || undefined}>
            {chosen?.label ?? hint}
          </span>
          <AppIcon icon={ChevronDown} size={20} colour="var(--text-muted)" />
        </Base.Trigger>
      </FieldFrame>
      <Base.Portal container={portal}>
        <Base.Positioner
          className={css.place!}
          anchor={box}
          sideOffset={6}
          collisionPadding={8}
          alignItemWithTrigger={false}
        >
          <Base.Popup className={css.popup!}>
            <Base.List className={css.list!}>
              {options.map((option) => (
                <Base.Item
                  key={String(option.value)}
                  value={option.value}
                  className={css.option!}
                  label={option.label}
                  data-testid={option.testId}
                >
                  {option.icon && <AppIcon icon={option.icon} size={20} colour="var(--accent)" />}
                  <span className={css.texts}>
                    <Base.ItemText>{option.label}</Base.ItemText>
                    {option.description && <span className="body-text">{option.description}</span>}
                  </span>
                  <Base.ItemIndicator>
                    <AppIcon icon={Check} size={20} colour="var(--accent)" />
                  </Base.ItemIndicator>
                </Base.Item>
              ))}
            </Base.List>
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}
