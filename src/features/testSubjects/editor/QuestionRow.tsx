/*
 * One question of a part: its head with number, points and menu, then its instruction, elements,
 * parts and answer key. The menu and the buttons below the fields share their actions through
 * `useQuestionActions`. An action that needs a choice first opens an `OptionsSheet` and awaits it,
 * then makes its change through `applyChange`; a sheet closed without a choice changes nothing.
 */
import { Copy, CornerDownRight, EllipsisVertical, FileInput, ListPlus, Trash2 } from 'lucide';
import { memo, type ReactNode } from 'react';
import { textLengths } from '../../../core/textLengths';
import { TextField } from '../../../ui/fields/TextField';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { ToneBadge } from '../../../ui/texts/ToneBadge';
import { isToComplete } from '../document/printedParts';
import {
  elementKinds,
  letterAt,
  newElement,
  otherParts,
  withElement,
  withSubQuestion,
  type SubjectQuestion,
} from '../document/subjectTree';
import { useApplyChange, useEditing } from './editing';
import { ElementEditor, kindIcons } from './ElementEditor';
import { OptionsSheet } from './OptionsSheet';
import { partName } from './OrderSheet';
import { PointsField } from './PointsField';
import css from './SubjectEditor.module.css';
import { SubQuestionEditor } from './SubQuestionEditor';

interface QuestionRowProps {
  question: SubjectQuestion;
  /** From 1. */
  number: number;
  /** Drags it within its part. */
  handle: ReactNode;
  /** Whether its test has another part to go to. */
  movable: boolean;
}

/**
 * Number and handle stay in the head, outside `QuestionContent`: moving a question renumbers
 * others, and their fields need not be drawn again for that.
 */
export const QuestionRow = ({ question, number, handle, movable }: QuestionRowProps) => (
  <section className={css.question}>
    <div className={css.questionHead}>
      {handle}
      <div className={css.questionName}>
        <h4 className="emphasis">Question {number}</h4>
        {isToComplete(question) && <ToneBadge text="À compléter" tone="alerte" />}
      </div>
      <div className={css.headEnd}>
        <PointsField node={question} />
        <QuestionMenu question={question} number={number} movable={movable} />
      </div>
    </div>
    <QuestionContent question={question} />
  </section>
);

/**
 * The only user of `openMenu`, and so the only one that has to pass `movable` on.
 */
function QuestionMenu({ question, number, movable }: Pick<QuestionRowProps, 'question' | 'number' | 'movable'>) {
  const { openMenu } = useQuestionActions(question, movable);
  return <IconButton icon={EllipsisVertical} label="Plus d'actions" about={`question ${number}`} onTap={openMenu} />;
}

/**
 * Memoised on the question alone. Elements and parts are keyed by id, so a field keeps its place
 * and focus when something is added above it.
 */
const QuestionContent = memo(({ question }: { question: SubjectQuestion }) => {
  const editing = useEditing();
  const { addElement, addSubQuestion } = useQuestionActions(question);
  const { aide, consigne, corrige } = question;
  return (
    <div className={css.fields}>
      {aide && <p className="body-text">{aide}</p>}
      <TextField
        label="Consigne"
        lines={2}
        longest={textLengths.consigne}
        capitals="sentences"
        value={consigne}
        onChange={(typed) => editing.type(question, { consigne: typed })}
      />
      {question.elements.map((element) => (
        <ElementEditor key={element.id} element={element} />
      ))}
      {question.sous_questions.map((part, index) => (
        <SubQuestionEditor key={part.id} question={part} letter={letterAt(index)} />
      ))}
      <div className={css.actions}>
        <TextButton icon={ListPlus} label="Élément" onTap={addElement} />
        <TextButton icon={CornerDownRight} label="Sous-question" onTap={addSubQuestion} />
      </div>
      <TextField
        label="Corrigé (pour le maître)"
        lines={4}
        longest={textLengths.page}
        capitals="sentences"
        value={corrige}
        onChange={(typed) => editing.type(question, { corrige: typed })}
      />
    </div>
  );
});

/**
 * `movable` matters only to `openMenu`; whoever takes just the two adding actions can leave it
 * out.
 */
function useQuestionActions(question: SubjectQuestion, movable = false) {
  const editing = useEditing();
  const applyChange = useApplyChange();
  const { navigator } = useRoute();

  // The first part of a question that has no `origine` also takes away answer lines still at their
  // initial count of 2. A new question thus goes from one `lignes` element to none, with the one
  // line of its part a) instead; lines set to 3 would stay.
  const addSubQuestion = () =>
    applyChange('Sous-question ajoutée.', ({ newId, restructure }) =>
      restructure(question, (before) => withSubQuestion(newId, before)),
    );
  const addElement = async () => {
    const options = elementKinds.map((kind) => ({ ...kind, icon: kindIcons[kind.value] }));
    const kind = await navigator.show<string>(<OptionsSheet title="Ajouter un élément" options={options} />);
    if (kind === undefined) return;
    // `withElement` chooses the place: a list added to a text followed by answer lines goes to
    // index 1, between the two, while further answer lines go to the end.
    applyChange('Élément ajouté.', ({ newId, restructure }) =>
      restructure(question, (before) => ({ elements: withElement(before.elements, newElement(newId, kind)) })),
    );
  };
  const send = async () => {
    // Reads the tests when tapped, not when drawn, so the parts offered are those of that moment.
    // The one that already holds the question is left out.
    const parts = otherParts(editing.state.value.tests, question);
    const options = parts.map((part) => ({ value: part, label: partName(part), icon: FileInput }));
    const target = await navigator.show<(typeof parts)[number]>(
      <OptionsSheet title="Déplacer vers une autre partie" options={options} />,
    );
    if (target) applyChange('Question déplacée.', (change) => change.send(question, target));
  };
  // Each option carries its action as its value, so the sheet closes with a function.
  const openMenu = async () => {
    const actions = [
      { value: addElement, icon: ListPlus, label: 'Ajouter un élément (texte, liste, tableau, opérations…)' },
      { value: addSubQuestion, icon: CornerDownRight, label: 'Ajouter une sous-question (a, b, c…)' },
      {
        value: () => applyChange('Question dupliquée.', (change) => change.duplicate(question)),
        icon: Copy,
        label: 'Dupliquer la question',
      },
      ...(movable ? [{ value: send, icon: FileInput, label: 'Déplacer vers une autre partie' }] : []),
      {
        value: () => applyChange('Question supprimée.', (change) => change.remove(question)),
        icon: Trash2,
        label: 'Supprimer la question',
      },
    ];
    // The inner await gives the chosen function, or undefined when the sheet was closed without
    // one, which `?.` passes over. The action runs only after the menu has given its answer, so
    // `addElement` and `send` can open a sheet of their own; the outer await then waits for them
    // to finish.
    await (
      await navigator.show<() => unknown>(<OptionsSheet title="Plus d'actions" options={actions} />)
    )?.();
  };
  return { addElement, addSubQuestion, openMenu };
}
