/*
 * Offers a list of fonts as tiles and passes the tapped one to the caller through ChoiceGroup. The
 * undefined entry reads « Aucune » and sets no family, so it keeps the inherited font. A label of
 * more than 14 characters is broken at its first space, to be fitted on two lines.
 */
import { ChoiceGroup } from '../../ui/choices/ChoiceGroup';
import { FittedLines } from '../../ui/texts/FittedText';
import { ChosenMark } from './ChosenMark';
import css from './choices.module.css';

/**
 * T follows the caller's list: where undefined is not among the fonts, onChange has no such case
 * to handle.
 */
interface FontGridProps<T extends string | undefined> {
  label: string;
  /** `undefined` offers to choose none. */
  fonts: readonly T[];
  value: T;
  onChange: (font: T) => void;
}

/** Each family is written in itself. */
export const FontGrid = <T extends string | undefined>({ fonts, ...choice }: FontGridProps<T>) => (
  <div className={css.fonts}>
    <ChoiceGroup
      {...choice}
      options={fonts.map((value) => ({ value, label: value ?? 'Aucune' }))}
      className={css.fontGrid}
      optionClassName={css.tile}
    >
      {({ value, label }, selected) => (
        <>
          <span className={css.family} style={{ fontFamily: value && `'${value}', Inter, sans-serif` }}>
            <FittedLines text={label.length > 14 ? label.replace(' ', '\n') : label} />
          </span>
          {selected && <ChosenMark />}
        </>
      )}
    </ChoiceGroup>
  </div>
);
