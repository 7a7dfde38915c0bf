/*
 * Shows the current question of a running test and hands the ticks back to it. The ticks live in
 * the test's state rather than in the component, so a tick goes through `toggleChoice` and comes
 * back by way of the notifier as a new render. Check boxes serve a question with several right
 * choices, radio rows the others.
 */
import { useNotifier } from '../../../ui/navigator';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { RadioRows } from '../../../ui/choices/RadioRows';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './QuestionView.module.css';
import type { TrainingTest } from './TrainingTest';

/** The question under way, with the choices that the teacher ticks. */
export function QuestionView({ test }: { test: TrainingTest }) {
  // This subscription is also what refreshes `test.question` below, a plain getter over the same
  // state.
  const { draw, place, answers, timeUp, message } = useNotifier(test.state);
  const { question } = test;
  if (!question) return null;
  // A question has no entry in the map before its first tick.
  const ticked = answers.get(question.number) ?? new Set<number>();
  const toggle = (choice: number) => test.toggleChoice(choice);
  // A choice is known by its index in the question, and that index is what the answers hold and
  // send.
  const rows = question.choices.map((choice, value) => ({
    value,
    label: frenchSpaces(choice),
    testId: `formation_choix_${value}`,
  }));
  return (
    <>
      <p className={css.place}>
        QUESTION {place + 1} / {draw?.questions.length}
      </p>
      <h2 className={css.question}>{frenchSpaces(question.text)}</h2>
      <p className="body-text">
        {frenchSpaces(
          question.multiple ? 'Plusieurs réponses possibles : cochez toutes les bonnes.' : 'Une seule réponse.',
        )}
      </p>
      <div className={css.choices}>
        {question.multiple ? (
          rows.map(({ value, ...row }) => (
            <CheckRow
              key={value}
              {...row}
              checked={ticked.has(value)}
              disabled={timeUp}
              onChange={() => toggle(value)}
            />
          ))
        ) : (
          <RadioRows label="Réponses" options={rows} value={[...ticked][0]} disabled={timeUp} onChange={toggle} />
        )}
      </div>
      <ErrorLine message={message} testId="formation_erreur_test" />
    </>
  );
}
