import css from './Slider.module.css';
import { useControlled } from './useControlled';

export interface SliderProps {
  value: number;
  min: number;
  max: number;
  step: number;
  onChange: (value: number) => void;
  label: string;
  /** What a screen reader says of the value, and what is seen above the knob while it is moved. */
  spoken: string;
  shown: string;
}

export function Slider({ value, min, max, step, onChange, label, spoken, shown }: SliderProps) {
  const change = useControlled(onChange);
  return (
    <span className={css.slider} style={{ '--done': (value - min) / (max - min) }}>
      <input
        type="range"
        min={min}
        max={max}
        step={step}
        value={value}
        aria-label={label}
        aria-valuetext={spoken}
        onChange={(event) => change(event.target.valueAsNumber)}
      />
      <span className={css.bubble} aria-hidden>
        {shown}
      </span>
    </span>
  );
}
