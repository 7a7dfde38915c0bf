/*
 * Draws options as segments of one track, with labels fitted inside a shared FittedTogether.
 */
import { FittedLines, FittedTogether } from '../texts/FittedText';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './SegmentedChoice.module.css';

export interface SegmentedChoiceProps<T> {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  label: string;
  /** Of a segment. */
  height?: number;
}

/**
 * A line break in one label marks all segments with `data-lines`, so they can be styled alike:
 * with "A\nB" and "C", "C" is marked too.
 */
export const SegmentedChoice = <T,>({ height = 40, ...given }: SegmentedChoiceProps<T>) => (
  <FittedTogether>
    <ChoiceGroup {...given} className={css.track} style={{ '--segment': `${height}px` }} optionClassName={css.segment}>
      {({ label }) => (
        <span
          className={css.label}
          data-lines={given.options.some((option) => option.label.includes('\n')) || undefined}
        >
          <FittedLines text={label} />
        </span>
      )}
    </ChoiceGroup>
  </FittedTogether>
);
