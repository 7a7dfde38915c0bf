/*
 * Shows a progress ring with a text, announced as a status while waiting.
 */
import { ProgressRing } from '../../../ui/ProgressRing';
import css from './GenerationProblem.module.css';

export const Opening = ({ text }: { text: string }) => (
  <div className={css.panel} role="status">
    <ProgressRing />
    <p>{text}</p>
  </div>
);
