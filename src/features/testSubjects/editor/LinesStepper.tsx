/*
 * A labelled stepper for a number of lines, with 20 as its upper limit. It holds no state: the
 * parent passes `value` and must store what `onChange` reports, or the number shown stays as it
 * was.
 */
import { Stepper } from '../../../ui/choices/Stepper';
import css from './SubjectEditor.module.css';

const most = 20;

interface LinesStepperProps {
  label?: string;
  value: number;
  onChange: (lines: number) => void;
}

/** How many lines the pupil gets to write on. */
export const LinesStepper = ({ label = 'Lignes de réponse', value, onChange }: LinesStepperProps) => (
  <div className={css.answerLines}>
    <span className="emphasis">{label}</span>
    <Stepper
      label={label}
      less="Une ligne de moins"
      more="Une ligne de plus"
      most={most}
      value={value}
      onChange={onChange}
    />
  </div>
);
