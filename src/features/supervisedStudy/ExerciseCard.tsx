/*
 * Presents one exercise as a tickable card whose answer can be unfolded. The parent owns whether
 * it is chosen and reacts to onToggle, while the card itself remembers only whether the answer is
 * shown. Looking at an answer therefore never changes the selection.
 */
import { Eye, EyeOff } from 'lucide';
import { useState } from 'react';
import { valueAt } from '../../core/valueAt';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { CheckRow } from '../../ui/choices/CheckRow';
import { TextButton } from '../../ui/TextButton';
import { AccentChip } from '../../ui/texts/AccentChip';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { AnswerBox } from './AnswerBox';
import css from './SupervisedStudy.module.css';
import type { StudyExercise } from './studyCollection';

interface ExerciseCardProps {
  exercise: StudyExercise;
  chosen: boolean;
  disabled: boolean;
  onToggle: () => void;
}
/**
 * A difficulty that is not a key here is shown as it stands in the data, through the fallback
 * where the chip is drawn.
 */
const difficulties = { facile: 'Facile', moyen: 'Moyen', difficile: 'Difficile' } satisfies Readonly<
  Record<string, string>
>;

export function ExerciseCard({ exercise, chosen, disabled, onToggle }: ExerciseCardProps) {
  // Hidden at first and separate for each card, so several answers can be open at once.
  const [answered, setAnswered] = useState(false);
  const { id, enonce, consigne, corrige, difficulte } = exercise;
  return (
    <SurfaceCard padding="8px 12px 10px" colour={chosen ? 'var(--primary-container)' : undefined}>
      <CheckRow
        checked={chosen}
        disabled={disabled}
        onChange={onToggle}
        label={frenchSpaces(enonce)}
        subtitle={<b className={css.instruction}>{frenchSpaces(consigne)}</b>}
        testId={id}
      />
      <div className={css.foot}>
        <AccentChip
          text={valueAt(difficulties, difficulte) ?? difficulte}
          tint={difficulte === 'difficile' ? 'peche' : 'vert'}
        />
        <TextButton
          icon={answered ? EyeOff : Eye}
          label={answered ? 'Masquer le corrigé' : 'Voir le corrigé'}
          onTap={() => setAnswered(!answered)}
        />
      </div>
      {answered && <AnswerBox text={corrige} />}
    </SurfaceCard>
  );
}
