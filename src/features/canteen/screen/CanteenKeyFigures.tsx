import { FittedText } from '../../../ui/texts/FittedText';
import css from './CanteenKeyFigures.module.css';

/** Figures in large type, two beside each other where there is room. */
export const CanteenKeyFigures = ({ figures }: { figures: readonly (readonly [value: string, label: string])[] }) => (
  <dl className={css.tiles}>
    {figures.map(([value, label]) => (
      <div key={label} className={css.tile}>
        <dt className={css.label}>{label}</dt>
        <dd className={css.value}>
          <FittedText>{value}</FittedText>
        </dd>
      </div>
    ))}
  </dl>
);
