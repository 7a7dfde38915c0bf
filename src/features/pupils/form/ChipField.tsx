import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import type { Option } from '../../../ui/choices/ChoiceGroup';
import type { Icon } from '../../../ui/icons/AppIcon';
import { FieldGroup } from './FieldGroup';

interface ChipFieldProps {
  icon: Icon;
  label: string;
  options: readonly Option<string>[];
  /** Empty while nothing is chosen. */
  value: string;
  onChange: (value: string) => void;
}

/** A tap on the chosen chip takes the choice back. */
export const ChipField = ({ icon, label, options, value, onChange }: ChipFieldProps) => (
  <FieldGroup icon={icon} label={label}>
    <ChoiceChips
      compact
      label={label}
      options={options}
      value={value}
      onChange={(chosen) => onChange(chosen === value ? '' : chosen)}
    />
  </FieldGroup>
);
