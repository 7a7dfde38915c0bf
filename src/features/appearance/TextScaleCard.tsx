import { largestTextScale, smallestTextScale } from '../../ui/appearance';
import { Slider } from '../../ui/fields/Slider';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useAppearance } from '../../ui/useAppearance';
import { useNotifier } from '../../ui/useNotifier';
import { Card } from './Card';
import css from './TextScaleCard.module.css';

export function TextScaleCard() {
  const appearance = useAppearance();
  const scale = useNotifier(appearance.textScale);
  const percentage = Math.round(scale * 100);
  return (
    <Card title="Taille du texte">
      <div className={css.row}>
        <span className={css.small} aria-hidden>
          A
        </span>
        <Slider
          label="Taille du texte"
          min={smallestTextScale}
          max={largestTextScale}
          step={0.05}
          value={scale}
          onChange={(next) => void appearance.setTextScale(next)}
          spoken={`Taille du texte ${percentage} pour cent`}
          shown={`${percentage} %`}
        />
        <span className={css.large} aria-hidden>
          A
        </span>
      </div>
      <p className={css.current}>{frenchSpaces(`Taille actuelle : ${percentage} %`)}</p>
    </Card>
  );
}
