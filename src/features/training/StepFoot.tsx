import { ProgressRing } from '../../ui/ProgressRing';
import { TextButton } from '../../ui/TextButton';
import css from './StepFoot.module.css';

interface Step {
  onTap: (() => unknown) | undefined;
  testId: string;
}
interface StepFootProps {
  previous: Step;
  /** A ring turns in its place while there is none. */
  next: (Step & { label: string }) | undefined;
}

export const StepFoot = ({ previous, next }: StepFootProps) => (
  <footer className={css.foot}>
    <TextButton look="outlined" label="Précédente" {...previous} />
    {next ? <TextButton look="filled" {...next} /> : <ProgressRing size={26} stroke={3} />}
  </footer>
);
