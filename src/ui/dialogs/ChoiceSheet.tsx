/*
 * Draws a sheet with a heading, a list of options and an optional note, and closes with the option
 * that is chosen. `ChoiceGroup` reports a choice straight to `close` of the route, so a tap is the
 * answer and there is no button to confirm it. The cross closes without a value.
 */
import { Dialog } from '@base-ui/react/dialog';
import { Circle, CircleCheck, Info, X } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { ChoiceGroup, type Option } from '../choices/ChoiceGroup';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { useRoute } from '../navigator';
import { Sheet } from '../Sheet';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './ChoiceSheet.module.css';

export interface ChoiceSheetProps<T> {
  icon: Icon;
  title: string;
  subtitle: string;
  /**
   * When this is empty, `emptyContent` takes the place of the whole group, and nothing appears
   * there if that is missing too.
   */
  options: readonly Option<T>[];
  /**
   * Undefined stands for no choice yet; the option that `ChoiceGroup` reports as selected gets the
   * ticked circle, the others an empty one.
   */
  current: T | undefined;
  note?: string;
  /** In place of an empty list. */
  emptyContent?: ReactNode;
}

/** A bottom sheet that takes one value out of a short list, shown by `navigator.show`. */
export function ChoiceSheet<T>({ icon, title, subtitle, options, current, note, emptyContent }: ChoiceSheetProps<T>) {
  // `close` is handed over as `onChange` itself, so whatever value the group passes becomes the
  // answer of the sheet unchanged.
  const { close } = useRoute();
  return (
    <Sheet>
      <div className={css.sheet}>
        <header className={css.header}>
          <span className={css.icon}>
            <AppIcon icon={icon} size={28} />
          </span>
          <IconButton icon={X} label="Fermer" onTap={() => close()} />
        </header>
        <Dialog.Title className={css.title!}>{title}</Dialog.Title>
        <p className={css.subtitle}>{subtitle}</p>
        {options.length === 0 ? (
          emptyContent
        ) : (
          <ChoiceGroup
            label={title}
            options={options}
            value={current}
            onChange={close}
            className={css.options}
            optionClassName={css.option}
          >
            {(option, selected) => (
              <>
                {option.icon && <AppIcon icon={option.icon} size={24} colour="var(--accent)" />}
                <span className={css.texts}>
                  <span className={css.label}>{frenchSpaces(option.label)}</span>
                  {option.description && <span className={css.description}>{option.description}</span>}
                </span>
                <AppIcon
                  icon={selected ? CircleCheck : Circle}
                  size={26}
                  colour={selected ? 'var(--chosen)' : 'var(--text-secondary)'}
                />
              </>
            )}
          </ChoiceGroup>
        )}
        {note && (
          <p className={css.note}>
            <AppIcon icon={Info} size={20} colour="var(--note-icon)" />
            {note}
          </p>
        )}
      </div>
    </Sheet>
  );
}
