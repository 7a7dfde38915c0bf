import type { ReactNode, Ref } from 'react';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './FieldFrame.module.css';

/** What every field may be given around its content. */
export interface FieldDecoration {
  label?: string;
  /** A long label stands above the field, where it may take several lines. */
  labelAbove?: boolean;
  /** The small text under the field. */
  guidance?: string;
  error?: string;
  icon?: Icon;
  /** At the right end, such as a button. */
  suffix?: ReactNode;
  disabled?: boolean;
  /** Where a button that misses something leads while it is empty. */
  required?: boolean;
  /** A line around it instead of a fill. */
  outlined?: boolean;
}

/** A field is told from others by what stands on it, or where that is said elsewhere by what a screen reader says. */
export type FieldName =
  | { readonly label: string; readonly name?: string | undefined }
  | { readonly label?: undefined; readonly name: string };

interface FieldFrameProps extends FieldDecoration {
  /** That of the control inside. */
  id: string;
  /** At the right, under the field. */
  counter?: string;
  box?: Ref<HTMLDivElement>;
  children: ReactNode;
}

export function FieldFrame(given: FieldFrameProps) {
  const { id, guidance, error, icon, suffix, disabled, outlined, counter, box, children } = given;
  const label = given.labelAbove ? undefined : given.label;
  const note = error || guidance;
  return (
    <div className={css.field} data-outlined={outlined || undefined}>
      {given.labelAbove && (
        <label className={css.above} htmlFor={id}>
          {given.label}
        </label>
      )}
      <div
        ref={box}
        className={css.box}
        data-labelled={label ? true : undefined}
        data-invalid={error ? true : undefined}
        data-disabled={disabled || undefined}
        style={label ? { '--letters': label.length } : undefined}
      >
        {icon && <AppIcon icon={icon} size={20} colour="var(--accent)" />}
        {children}
        {suffix}
        {label && (
          <label className={css.label} htmlFor={id}>
            {label}
          </label>
        )}
        {/* The label stands on the line of an outlined field: only a legend can open a gap for it. */}
        <fieldset className={css.border} aria-hidden>
          {outlined && label && <legend>{label}</legend>}
        </fieldset>
      </div>
      {(note || counter) && (
        <div className={css.under}>
          <p id={`${id}-note`} aria-live="polite" className={css.note} data-invalid={error ? true : undefined}>
            {note && frenchSpaces(note)}
          </p>
          {counter && <span className={css.note}>{counter}</span>}
        </div>
      )}
    </div>
  );
}

/** For the control inside: what it is described by, and whether its value is refused. */
export const describedBy = (id: string, { guidance, error, required }: FieldDecoration) => ({
  'aria-describedby': guidance || error ? `${id}-note` : undefined,
  'aria-invalid': error ? true : undefined,
  'aria-required': required,
});
