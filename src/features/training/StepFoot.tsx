import { useEffect, useRef } from 'react';
import { focusOn } from '../../ui/navigator';
import { ProgressRing } from '../../ui/ProgressRing';
import { TextButton } from '../../ui/TextButton';
import css from './StepFoot.module.css';

interface Step {
  onTap: (() => unknown) | undefined;
  testId: string;
}
interface StepFootProps {
  /** Of the page or question that is seen. */
  place: number;
  previous: Step;
  /** A ring turns in its place while there is none. */
  next: (Step & { label: string }) | undefined;
}

export function StepFoot({ place, previous, next }: StepFootProps) {
  const foot = useRef<HTMLElement>(null);
  const seen = useRef(place);
  useEffect(() => {
    // who listens hears what has come
    if (seen.current !== place) focusOn(foot.current!.closest('main')!.querySelector('h2'));
    seen.current = place;
  }, [place]);
  return (
    <footer ref={foot} className={css.foot}>
      <TextButton look="outlined" label="Précédente" {...previous} />
      {next ? <TextButton look="filled" {...next} /> : <ProgressRing size={26} stroke={3} />}
    </footer>
  );
}
