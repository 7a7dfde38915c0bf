/*
 * The card of one part: its title, mark and introduction, then its questions, which can be added
 * and dragged into another order. Typing goes straight to `editing.type`; adding, moving and
 * removing go through `applyChange` with a message. Being memoised, the card is drawn again for
 * new props or a change in what its hooks follow. This relies on nodes being replaced and never
 * altered, since a part changed in place would look the same to `memo`.
 */
import { Plus, Trash2 } from 'lucide';
import { memo } from 'react';
import { textLengths } from '../../../core/textLengths';
import { confirm } from '../../../ui/ConfirmDialog';
import { TextField } from '../../../ui/fields/TextField';
import { IconButton } from '../../../ui/IconButton';
import { ReorderableList } from '../../../ui/lists/ReorderableList';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { formatSubjectPoints, partPointsMismatch, partTotal, questionsTotal } from '../document/points';
import { moved, newQuestion, type SubjectPart } from '../document/subjectTree';
import { useApplyChange, useEditing } from './editing';
import { PointsField } from './PointsField';
import { QuestionRow } from './QuestionRow';
import css from './SubjectEditor.module.css';

/** One part of a test, with its own mark. `alone`: the test has no other. */
export const PartCard = memo(({ part, alone }: { part: SubjectPart; alone: boolean }) => {
  const editing = useEditing();
  const applyChange = useApplyChange();
  const { navigator } = useRoute();
  const { titre, enonce, questions } = part;
  // Nothing is removed unless the dialog is answered with yes. The count in the text is that of
  // the part as it was last drawn.
  const remove = async () => {
    const text =
      questions.length > 1
        ? `« ${titre} » et ses ${questions.length} questions seront retirées du sujet.`
        : `« ${titre} » et sa question seront retirées du sujet.`;
    if (await confirm(navigator, { title: 'Supprimer la partie ?', text, yes: 'Supprimer', danger: true }))
      applyChange('Partie supprimée.', (change) => change.remove(part));
  };
  // Builds on the `before` that `restructure` hands over instead of the `questions` of this
  // render. The new question is worth 0 points, so it leaves the sum of the questions as it was,
  // and it brings one element with two answer lines.
  const addQuestion = () =>
    applyChange('Question ajoutée.', ({ newId, restructure }) =>
      restructure(part, (before) => ({ questions: [...before.questions, newQuestion(newId)] })),
    );
  // Places count within this part only. Sending a question to another part is done from its own
  // menu, which `alone` governs: it reaches `QuestionRow` turned round as `movable`, so a test
  // with a single part offers no such move.
  const move = (from: number, to: number) =>
    applyChange('Question déplacée.', ({ restructure }) =>
      restructure(part, (before) => ({ questions: moved(before.questions, from, to) })),
    );
  return (
    <section className={css.part}>
      <div className={css.partHead}>
        <TextField
          label="Titre de la partie"
          capitals="sentences"
          value={titre}
          onChange={(typed) => editing.type(part, { titre: typed })}
        />
        <div className={css.headEnd}>
          <PointsField label="Sur" node={part} />
          <IconButton icon={Trash2} label="Supprimer la partie" about={titre} onTap={remove} />
        </div>
      </div>
      {partPointsMismatch(part) && (
        <p className={css.warning} role="note">
          Les questions font {formatSubjectPoints(questionsTotal(part))} points pour une partie sur{' '}
          {formatSubjectPoints(partTotal(part))}.
        </p>
      )}
      <TextField
        label="Énoncé ou situation (facultatif)"
        lines={2}
        longest={textLengths.page}
        capitals="sentences"
        value={enonce}
        onChange={(typed) => editing.type(part, { enonce: typed })}
      />
      <ReorderableList
        items={questions}
        keyOf={({ id }) => id}
        nameOf={({ consigne }) => consigne || 'Question'}
        onMove={move}
        longPress
        handleLabel="Appui long puis glisser pour déplacer la question"
      >
        {(question, index, handle) => (
          <QuestionRow question={question} number={index + 1} handle={handle} movable={!alone} />
        )}
      </ReorderableList>
      <TextButton look="outlined" icon={Plus} label="Ajouter une question" onTap={addQuestion} />
    </section>
  );
});
