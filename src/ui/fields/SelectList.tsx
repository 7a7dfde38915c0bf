import { Select as Base } from '@base-ui/react/select';
import { Check } from 'lucide';
import { useState, type RefObject } from 'react';
import type { Option } from '../choices/ChoiceGroup';
import { AppIcon } from '../icons/AppIcon';
import { usePortal } from '../navigator';
import css from './SelectList.module.css';
import { useBackCloses } from './useBackCloses';

interface SelectListProps<T> {
  id: string;
  /** That of the field. */
  name: string | undefined;
  field: RefObject<HTMLElement | null>;
  options: readonly Option<T>[];
  value: T | undefined;
  onChoose: (value: T) => void;
  /** Once it is no longer seen. */
  onClosed: () => void;
}

/** The open list of a `Select`, below or above its field. */
export function SelectList<T>({ id, name, field, options, value, onChoose, onClosed }: SelectListProps<T>) {
  const portal = usePortal();
  const [left, setLeft] = useState(false);
  // A list that can no longer answer closes by itself.
  const open = !left && options.length > 0;
  const leave = useBackCloses(open, () => setLeft(true));
  return (
    <Base.Root
      items={options}
      value={value ?? null}
      onValueChange={(next, { reason }) => {
        // It also tells that the value has gone from the list: that is not a choice.
        if (reason !== 'item-press') return;
        leave();
        onChoose(next as T);
      }}
      open={open}
      onOpenChange={(next) => setLeft(!next)}
      onOpenChangeComplete={(next) => {
        if (!next) onClosed();
      }}
    >
      <Base.Portal container={portal}>
        <Base.Positioner
          className={css.place!}
          anchor={field}
          sideOffset={6}
          collisionPadding={8}
          alignItemWithTrigger={false}
        >
          <Base.Popup className={css.popup!}>
            <Base.List id={id} aria-label={name} className={css.list!}>
              {options.map((option, position) => (
                <Base.Item
                  key={String(option.value)}
                  ref={value === undefined && position === 0 ? focusSoon : undefined}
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

/** As Base UI does with the chosen one: where none is, its own focus would lie on a part without a name. */
const focusSoon = (option: HTMLElement | null): void => {
  if (option) requestAnimationFrame(() => requestAnimationFrame(() => option.focus({ preventScroll: true })));
};
