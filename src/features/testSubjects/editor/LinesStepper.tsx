import { Stepper } from '../../../ui/choices/Stepper';
import css from './SubjectEditor.module.css';

const most = 20;

/** How many lines the pupil gets to write on. */
export const LinesStepper = ({ value, onChange }: { value: number; onChange: (lines: number) => void }) => (
  <div className={css.answerLines}>
    <span className="emphasis">Lignes de réponse</span>
    <Stepper
      label="Lignes de réponse"
      less="Une ligne de moins"
      more="Une ligne de plus"
      most={most}
      value={value}
      onChange={onChange}
    />
  </div>
);
