/*
 * Lists the chosen exercises of all lessons together, each with its answer and a button to take it
 * out. It holds no state of its own: it reads the shared selection and changes it through
 * toggleExercise, so the lesson cards and the count on the page follow.
 */
import { Trash2 } from 'lucide';
import { counted } from '../../core/numbers';
import { BorderedCard } from '../../ui/cards/BorderedCard';
import { useNotifier } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { AnswerBox } from './AnswerBox';
import css from './SupervisedStudy.module.css';
import { toggleExercise, type StudySelection } from './useStudySelection';

/** The exercises chosen so far, whatever their lessons, with their answers. */
export function ChoicesSheet({ selection }: { selection: StudySelection }) {
  // Following the notifier redraws the open sheet after a removal. The spread makes an array of
  // the values, which the count and the list below both need.
  const exercises = [...useNotifier(selection).values()];
  return (
    <Sheet title="Mes choix">
      <div className={css.choices}>
        <p className="body-text">{counted(exercises.length, 'exercice')}</p>
        {exercises.map((exercise) => (
          <BorderedCard key={exercise.id}>
            <h3 className="title">{frenchSpaces(exercise.lecon)}</h3>
            <p className="body-text">{exercise.discipline}</p>
            <p className={`emphasis ${css.statement}`}>{frenchSpaces(exercise.enonce)}</p>
            <p className="body-text">{frenchSpaces(exercise.consigne)}</p>
            <AnswerBox text={exercise.corrige} />
            <TextButton
              icon={Trash2}
              label="Retirer des choix"
              about={exercise.enonce || exercise.lecon}
              onTap={() => toggleExercise(selection, exercise)}
            />
          </BorderedCard>
        ))}
      </div>
    </Sheet>
  );
}
