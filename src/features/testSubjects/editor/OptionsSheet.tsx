/*
 * A sheet that offers a list of options and closes with the `value` of the one tapped, which is
 * what the caller awaits from `navigator.show`. The value can be of any type, even a function to
 * run afterwards. Labels serve as React keys, so they should differ within one sheet.
 */
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import type { Icon } from '../../../ui/icons/AppIcon';

interface OptionsSheetProps<T> {
  title: string;
  options: readonly {
    readonly value: T;
    readonly label: string;
    readonly icon: Icon;
    readonly detail?: string;
  }[];
}

/** Closes with the value that was tapped. */
export function OptionsSheet<T>({ title, options }: OptionsSheetProps<T>) {
  const { close } = useRoute();
  return (
    <Sheet title={title}>
      {options.map(({ value, ...look }) => (
        <SheetAction key={look.label} {...look} onTap={() => close(value)} />
      ))}
    </Sheet>
  );
}
