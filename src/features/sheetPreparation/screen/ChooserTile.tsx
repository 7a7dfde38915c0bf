import { Check, ChevronDown, ListChecks } from 'lucide';
import { useApp } from '../../../app';
import type { Option } from '../../../ui/choices/ChoiceGroup';
import { ChoiceSheet } from '../../../ui/dialogs/ChoiceSheet';
import { LongChoiceSheet } from '../../../ui/dialogs/LongChoiceSheet';
import { describedBy } from '../../../ui/fields/FieldFrame';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './ChooserTile.module.css';

interface ChooserTileProps<T extends string> {
  /** Its place in the form; what only some lessons need has none. */
  number?: number;
  current?: boolean;
  label: string;
  value: T | undefined;
  options: readonly Option<T>[];
  /** Shown while nothing is chosen. */
  hint?: string;
  loading?: boolean;
  /** Where a long list opens, unless at what is chosen. */
  opensAt?: T | undefined;
  /** There is only this one. */
  fixed?: boolean;
  onChoose?: (value: T) => unknown;
}

/** Longer lists are searched. */
const shortList = 12;

/** One step of the form: what is chosen, and a tap away the list to choose from. */
export function ChooserTile<T extends string>(props: ChooserTileProps<T>) {
  const { number, current, label, value, options, hint = 'Choisir', loading, fixed } = props;
  const { navigator } = useApp();
  const chosen = options.find((option) => option.value === value);
  const isOpen = !fixed && !loading && options.length > 0;
  const shown = loading ? 'Chargement…' : (chosen?.label ?? (isOpen ? hint : '—'));
  const choose = async () => {
    const wanted = await navigator.show<T>(
      options.length > shortList ? (
        <LongChoiceSheet title={label} options={options} current={value} opensAt={props.opensAt ?? value} />
      ) : (
        <ChoiceSheet icon={ListChecks} title={label} subtitle={hint} options={options} current={value} />
      ),
    );
    if (wanted !== undefined) props.onChoose?.(wanted);
  };
  return (
    <button
      type="button"
      className={css.tile}
      disabled={!isOpen}
      data-current={current || undefined}
      aria-current={current ? 'step' : undefined}
      data-waiting={(number !== undefined && !chosen && !current) || undefined}
      data-empty={!chosen || undefined}
      aria-label={`${label} : ${shown}`}
      onClick={() => void choose()}
      {...describedBy('', { required: true })}
    >
      <span className={css.mark} data-done={chosen ? true : undefined}>
        {chosen ? <AppIcon icon={Check} size={18} /> : number}
      </span>
      <span className={css.texts}>
        <span className={css.label}>{label}</span>
        <span className={css.value} data-empty={!chosen || undefined}>
          {frenchSpaces(shown)}
        </span>
      </span>
      {isOpen && <AppIcon icon={ChevronDown} size={22} colour="var(--text-muted)" />}
    </button>
  );
}
