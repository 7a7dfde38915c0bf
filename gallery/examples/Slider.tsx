/*
 * Shows a slider with a live value displayed as a percentage.
 */
import { useState } from 'react';
import { Slider } from '../../src/ui/fields/Slider';

export default function SliderExample() {
  const [value, setValue] = useState(1);
  // Rounding hides floating-point remainders: 1.15 * 100 gives 114.99…, shown as "115 %".
  const shown = `${Math.round(value * 100)} %`;
  return (
    <Slider
      label="Taille"
      min={0.85}
      max={1.4}
      step={0.05}
      value={value}
      onChange={setValue}
      spoken={shown}
      shown={shown}
    />
  );
}
