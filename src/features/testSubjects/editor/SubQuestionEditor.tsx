/*
 * Draws one sub-question of a question, with its letter, points, instruction, answer lines and
 * expected answer. The fields keep no text of their own: each shows a value of the question it is
 * given and hands what is typed to the editing object of the context, so the change comes back as
 * a new question to draw.
 */
import { Trash2 } from 'lucide';
import { memo } from 'react';
import { textLengths } from '../../../core/textLengths';
import { TextField } from '../../../ui/fields/TextField';
import { IconButton } from '../../../ui/IconButton';
import type { SubjectSubQuestion } from '../document/subjectTree';
import { useApplyChange, useEditing } from './editing';
import { LinesStepper } from './LinesStepper';
import { PointsField } from './PointsField';
import css from './SubjectEditor.module.css';

/**
 * Memoised on question and letter: a change has to arrive as another question object, as one
 * changed in place would not be drawn.
 */
export const SubQuestionEditor = memo(({ question, letter }: { question: SubjectSubQuestion; letter: string }) => {
  const editing = useEditing();
  // Removal goes through this for its tick and its « Annuler » message; typing goes to
  // editing.type without either.
  const applyChange = useApplyChange();
  return (
    <div className={css.subQuestion}>
      <div className={css.questionHead}>
        <b className={css.questionName}>{letter}</b>
        <div className={css.headEnd}>
          <PointsField node={question} />
          <IconButton
            icon={Trash2}
            size={20}
            label="Supprimer la sous-question"
            about={letter}
            onTap={() => applyChange('Sous-question supprimée.', (change) => change.remove(question))}
          />
        </div>
      </div>
      <TextField
        label="Consigne"
        longest={textLengths.consigne}
        capitals="sentences"
        value={question.consigne}
        onChange={(typed) => editing.type(question, { consigne: typed })}
      />
      <LinesStepper value={question.lignes} onChange={(lignes) => editing.type(question, { lignes })} />
      <TextField
        label="Corrigé"
        lines={2}
        longest={textLengths.page}
        capitals="sentences"
        value={question.corrige}
        onChange={(typed) => editing.type(question, { corrige: typed })}
      />
    </div>
  );
});
