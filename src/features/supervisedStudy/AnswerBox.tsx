/*
 * Shows an answer under its own heading, with its spacing adjusted by frenchSpaces before display.
 */
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import css from './SupervisedStudy.module.css';

export const AnswerBox = ({ text }: { text: string }) => (
  <div className={css.answer}>
    <h4 className={css.answerTitle}>Corrigé</h4>
    <p className="emphasis">{frenchSpaces(text)}</p>
  </div>
);
