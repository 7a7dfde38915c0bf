/*
 * Puts an outlined select under a titled header with an icon, handing the options, the current
 * value and the change on to it unaltered.
 */
import type { Option } from '../choices/ChoiceGroup';
import type { Icon } from '../icons/AppIcon';
import { LabelledSection } from './LabelledSection';
import { Select } from './Select';

export interface LabelledPickerProps<T> {
  icon: Icon;
  title: string;
  options: readonly Option<T>[];
  current: T | undefined;
  onChange: (value: T) => void;
  warm?: boolean;
  disabled?: boolean;
  testId?: string;
}

/**
 * The visible title stands outside the select, so the select gets a name made from it: "Classe"
 * becomes "Classe : choisir".
 */
export const LabelledPicker = <T,>(given: LabelledPickerProps<T>) => (
  <LabelledSection icon={given.icon} title={given.title} warm={given.warm}>
    <Select
      outlined
      name={`${given.title} : choisir`}
      hint="—"
      minHeight={52}
      options={given.options}
      value={given.current}
      onChange={given.onChange}
      disabled={given.disabled}
      testId={given.testId}
    />
  </LabelledSection>
);
