import type { CSSProperties, KeyboardEvent, ReactNode } from 'react';
import { valueAt } from '../../core/valueAt';
import type { Icon } from '../icons/AppIcon';

/** One of several values to choose from. */
export interface Option<T> {
  value: T;
  label: string;
  description?: string;
  icon?: Icon;
  testId?: string;
}

interface ChoiceGroupProps<T> {
  options: readonly Option<T>[];
  value: T | undefined;
  /** Called for the selected option too. */
  onChange: (value: T) => void;
  /** What a screen reader says of the whole. */
  label: string;
  /** Tabs lead to a content, radio marks choose a value. */
  role?: 'tab' | 'radio';
  className?: string;
  style?: CSSProperties;
  optionClassName?: string;
  disabled?: boolean;
  children: (option: Option<T>, selected: boolean) => ReactNode;
}

/**
 * The behaviour of every row of choices: one stop for the tabulator key, arrows lead on from there. They choose nothing: a
 * choice may close its sheet, change the class or load a page.
 */
export function ChoiceGroup<T>(props: ChoiceGroupProps<T>) {
  const { options, value, onChange, role = 'radio' } = props;
  const chosen = options.findIndex((option) => option.value === value);
  const group = { role: role === 'tab' ? 'tablist' : 'radiogroup', 'aria-label': props.label, onKeyDown: moveByArrows };
  return (
    <div className={props.className} style={props.style} {...group}>
      {options.map((option, index) => (
        <button
          key={String(option.value)}
          type="button"
          role={role}
          aria-checked={role === 'radio' ? index === chosen : undefined}
          aria-selected={role === 'tab' ? index === chosen : undefined}
          tabIndex={index === Math.max(chosen, 0) ? 0 : -1}
          className={props.optionClassName}
          data-selected={index === chosen || undefined}
          data-testid={option.testId}
          disabled={props.disabled}
          onClick={() => onChange(option.value)}
        >
          {props.children(option, index === chosen)}
        </button>
      ))}
    </div>
  );
}

const steps = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 } satisfies Readonly<Record<string, number>>;

function moveByArrows(event: KeyboardEvent<HTMLElement>): void {
  const step = valueAt(steps, event.key);
  if (!step) return;
  event.preventDefault();
  const choices = [...event.currentTarget.querySelectorAll<HTMLElement>(':scope > button:not(:disabled)')];
  const from = choices.findIndex((choice) => choice === event.target);
  choices[(from + step + choices.length) % choices.length]?.focus();
}
