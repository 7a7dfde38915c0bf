/*
 * Shows one exercise: its reading text if it has one, the instruction, the content and, on demand,
 * the answer. The card keeps no state: whether the answer is open and whether the text was already
 * shown are decided by the parent, which knows the whole list.
 */
import { Eye, EyeOff } from 'lucide';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { BankExercise } from '../bankExercise';
import { Blocks, isDrawn } from './Blocks';
import css from './ExerciseResults.module.css';

interface ExerciseCardProps {
  exercise: BankExercise;
  /** From 1. */
  number: number;
  /** An exercise before this one shows the same text. */
  textAbove: boolean;
  /**
   * Whether the answer is shown. It also chooses the icon and label of the button, which name what
   * a tap will do.
   */
  answered: boolean;
  onToggle: () => void;
}

/**
 * A text already shown above is reduced to its title and a pointer, so exercises on one text do
 * not repeat it. The note about the Word and PDF files appears only if the exercise has a figure
 * and `isDrawn` finds none that can be drawn here; a drawn figure needs no note.
 */
export function ExerciseCard({ exercise, number, textAbove, answered, onToggle }: ExerciseCardProps) {
  const { texte, consigne, sujet, avec_figure, corrige } = exercise;
  return (
    <SurfaceCard testId={`exercice_${number}`}>
      <div className={css.exercise}>
        {texte &&
          (textAbove ? (
            <p className="body-text">Texte&nbsp;: {frenchSpaces(texte.titre)} (voir plus haut)</p>
          ) : (
            <div className={css.text}>
              <b>{frenchSpaces(texte.titre)}</b>
              <p>{frenchSpaces(texte.texte)}</p>
              {texte.source_livre && <i>{texte.source_livre}</i>}
            </div>
          ))}
        <p className="emphasis">
          <b>
            {number}. {frenchSpaces(consigne)}
          </b>
        </p>
        <Blocks blocks={sujet} />
        {avec_figure && !isDrawn(sujet) && (
          <p className="body-text">La figure de cet exercice figure dans le Word et le PDF.</p>
        )}
        <TextButton
          icon={answered ? EyeOff : Eye}
          label={answered ? 'Masquer le corrigé' : 'Voir le corrigé'}
          onTap={onToggle}
        />
        {answered && (
          <div className={css.answer}>
            <Blocks blocks={corrige} />
          </div>
        )}
      </div>
    </SurfaceCard>
  );
}
