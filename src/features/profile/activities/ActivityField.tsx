/*
 * A field that names the ticked committees and unfolds a panel of check rows below itself. The
 * selection belongs to the parent: each tick hands a whole new list to `onChange`, and the field
 * shows what comes back as `value`. Only the open state is its own.
 */
import { ChevronDown, UsersRound } from 'lucide';
import { useId, useState } from 'react';
import { committeeKinds, committees, isCommitteeReady, type CommitteeKind } from '../../../core/committees';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { FieldFrame } from '../../../ui/fields/FieldFrame';
import { AppIcon } from '../../../ui/icons/AppIcon';
import css from './ActivityField.module.css';
import { committeeLooks } from './committeeLooks';

interface ActivityFieldProps {
  value: readonly CommitteeKind[];
  onChange: (kinds: readonly CommitteeKind[]) => void;
  /** The screen was opened for it. */
  wanted?: boolean | undefined;
}

/** Opens below itself, so that several can be ticked. */
export function ActivityField({ value, onChange, wanted = false }: ActivityFieldProps) {
  const id = useId();
  // `wanted` sets the first state only; afterwards the button alone opens and closes the panel.
  const [open, setOpen] = useState(wanted);
  // Follows the order of `committeeKinds`, whatever the order of ticking, since a new tick is
  // appended to `value`.
  const chosen = committeeKinds.filter((kind) => value.includes(kind)).map((kind) => committees[kind].label);
  return (
    <div ref={wanted ? intoView : undefined}>
      <FieldFrame outlined id={id} label="Activité extra-scolaire" icon={UsersRound}>
        <button
          type="button"
          id={id}
          className={css.field}
          aria-expanded={open}
          aria-controls={`${id}-panel`}
          onClick={() => setOpen(!open)}
        >
          <span className={css.value} data-empty={chosen.length === 0 || undefined}>
            {chosen.join(', ') || 'Choisir (plusieurs choix possibles)'}
          </span>
          <AppIcon icon={ChevronDown} size={20} colour="var(--text-muted)" />
        </button>
      </FieldFrame>
      {open && (
        <div id={`${id}-panel`} className={css.panel}>
          {committeeKinds.map((kind) => (
            <CheckRow
              key={kind}
              label={committees[kind].label}
              subtitle={committees[kind].subtitle + (isCommitteeReady(kind) ? '' : ' — bientôt')}
              end={<AppIcon icon={committeeLooks[kind].icon} size={22} colour="var(--accent)" />}
              checked={value.includes(kind)}
              onChange={(on) => onChange(on ? [...value, kind] : value.filter((other) => other !== kind))}
            />
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * Kept outside the component so that it stays the same function: React calls a new ref function
 * after each render, which would scroll the page back every time. It gets null when the element
 * goes.
 */
const intoView = (element: HTMLElement | null): void => element?.scrollIntoView();
