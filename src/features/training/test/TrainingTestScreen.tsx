/*
 * Owns the `TrainingTest` of one course and picks the view for its phase. Opening the screen
 * resumes a kept test, closing it stops the timer, and a guard asks before a test under way is
 * given up. The footer moves between questions and finally sends, asking first if some are
 * unanswered. When the test ends or its time is over, a dialog still open above the screen is
 * closed.
 */
import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { confirm } from '../../../ui/ConfirmDialog';
import { useLeaveGuard, useNotifier, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import type { Course } from '../course/course';
import { StepFoot } from '../StepFoot';
import { training } from '../training';
import { CountdownChip } from './CountdownChip';
import { QuestionView } from './QuestionView';
import { TestIntroView } from './TestIntroView';
import { TestResultView } from './TestResultView';
import { TrainingTest } from './TrainingTest';

/** The test of one course. */
export default function TrainingTestScreen({ id, title, course }: { id: string; title: string; course: Course }) {
  const app = useApp();
  const { close, navigator, id: route } = useRoute();
  // Built in the initialiser so that one instance lasts as long as the screen; another on each
  // render would lose the state and its timer.
  const [test] = useState(() => new TrainingTest(app.service(training), app.platform, id));
  const { phase, message, draw, place, secondsLeft, timeUp, result } = useNotifier(test.state);
  useEffect(() => {
    test.resume();
    // `leave` and not `giveUp`: closing the screen keeps the answers for a later `resume`, and
    // only a confirmed quit discards them.
    return () => test.leave();
  }, [test]);

  // Sending still counts as answering, so the question, the progress bar and the guard stay while
  // the request runs, and a failure returns to the same place.
  const answering = phase === 'questions' || phase === 'envoi';
  const askToQuit = useCallback(async () => {
    const quits = await confirm(navigator, {
      title: 'Quitter le test ?',
      text: 'Vos réponses seront perdues et le test ne sera pas compté.',
      yes: 'Quitter',
      no: 'Continuer le test',
      danger: true,
    });
    if (quits) test.giveUp();
    // The guard gets the decision itself, after the kept answers have been dropped.
    return quits;
  }, [navigator, test]);
  useLeaveGuard(answering, askToQuit);
  // What a dialog asks has no meaning any more.
  useEffect(() => {
    if (answering && !timeUp) return;
    // Looks for a route opened after this one that has no page and isn't closing already.
    const dialog = navigator.routes.value.find((open) => open.id > route && !open.page && !open.closing);
    if (dialog) navigator.close(dialog.id);
  }, [navigator, route, answering, timeUp]);

  const finish = async () => {
    const { unanswered } = test;
    // Asks only while there is something left to change: once time is up, or with every question
    // answered, it sends directly. If the time runs out behind the dialog, the test has sent
    // itself, and `send` ignores a call made outside the `questions` phase.
    const agreed =
      timeUp ||
      unanswered.length === 0 ||
      (await confirm(navigator, {
        title: 'Terminer le test ?',
        text: unansweredText(unanswered),
        yes: 'Terminer',
        no: 'Revenir',
        danger: true,
      }));
    if (agreed) await test.send();
  };
  const questions = draw?.questions ?? [];
  // Once time is up, every place offers "Terminer", so a failed sending can be repeated from any
  // question. Otherwise that is the last place, 19 of 20 questions.
  const last = timeUp || place === questions.length - 1;
  // The content key treats `envoi` as `questions`, so it doesn't change when sending begins. The
  // progress bar counts the shown question: the fifth of 20 gives 0.25.
  return (
    <Page
      contentKey={`${phase === 'envoi' ? 'questions' : phase} ${place}`}
      header={
        <>
          <ScreenHeader
            title={`Test · ${title}`}
            actions={answering && secondsLeft !== undefined && <CountdownChip seconds={secondsLeft} />}
          />
          {answering && <ProgressBar value={(place + 1) / questions.length} label="Questions vues" />}
        </>
      }
      footer={
        answering && (
          <StepFoot
            place={place}
            previous={{
              onTap: phase === 'questions' && place > 0 ? () => test.show(place - 1) : undefined,
              testId: 'formation_question_precedente',
            }}
            next={
              phase === 'envoi'
                ? undefined
                : last
                  ? { label: 'Terminer', onTap: finish, testId: 'formation_terminer_test' }
                  : { label: 'Suivante', onTap: () => test.show(place + 1), testId: 'formation_question_suivante' }
            }
          />
        )
      }
    >
      {phase === 'accueil' && <TestIntroView title={title} test={course.test} message={message} onStart={test.start} />}
      {phase === 'chargement' && <LoadingOrErrorPanel />}
      {answering && <QuestionView test={test} />}
      {phase === 'resultat' && result && (
        <TestResultView
          result={result}
          questions={questions}
          course={course}
          onClose={() => close()}
          onRepeat={() => void test.start()}
        />
      )}
    </Page>
  );
}

/**
 * Names the question when there is just one, `[3]` giving "La question 3", and otherwise gives
 * their count. The caller never passes an empty list.
 */
const unansweredText = (numbers: readonly number[]): string =>
  numbers.length === 1
    ? `La question ${numbers[0]} n'a pas de réponse : elle comptera fausse.`
    : `${numbers.length} questions n'ont pas de réponse : elles compteront fausses.`;
