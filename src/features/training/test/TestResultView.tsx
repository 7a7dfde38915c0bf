/*
 * Shows a corrected test: the percentage, the verdict, any new medal, then one card for each
 * review the backend sent. The reviews carry question numbers but not the wording, so they are
 * joined here with the questions of the draw. A review that names a page of the course also gets a
 * way to open the course at that page.
 */
import { ArrowLeft, RefreshCw, RotateCcw } from 'lucide';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { MedalBadge } from '../../../ui/icons/MedalBadge';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { Course } from '../course/course';
import { AnswerReviewCard } from './AnswerReviewCard';
import type { Question, TestResult } from './testContent';
import css from './TestResultView.module.css';

interface TestResultViewProps {
  result: TestResult;
  /**
   * The questions of the draw that was corrected; a review finds its own by `number`, not by
   * position.
   */
  questions: readonly Question[];
  course: Course;
  /**
   * Serves twice: for the button back to the course, and as `onTest` of the pages opened for
   * rereading.
   */
  onClose: () => void;
  onRepeat: () => void;
}

/** The score, the medal, and each answer with the page that explains it. */
export function TestResultView({ result, questions, course, onClose, onRepeat }: TestResultViewProps) {
  const { navigator } = useApp();
  // `honour` says that all courses have their medal, which can remain true on later tests. It is
  // therefore shown only together with `newMedal`.
  const { passed, newMedal, honour, reviews } = result;
  // Gives the handler that opens the explaining page, or undefined where the review names no page
  // or the course has none with that id.
  const reread = (id: string) => {
    const page = id ? course.pages.find((candidate) => candidate.id === id) : undefined;
    // `page.place` makes the pages open at the explanation instead of at the beginning.
    return page && (() => void navigator.open(routes.trainingPages, { course, start: page.place, onTest: onClose }));
  };
  return (
    <>
      <header className={css.header}>
        <MedalBadge earned={passed} icon={passed ? course.icon : RefreshCw} size={76} />
        <p className={css.percentage} data-testid="formation_pourcentage">
          {result.percentage}&nbsp;%
        </p>
        <p className="body-text">
          {result.right} bonnes réponses sur {result.total}
        </p>
        <p className={css.verdict} data-passed={passed || undefined}>
          {frenchSpaces(verdictOf(result))}
        </p>
        {newMedal && honour && (
          <p className={css.honour}>
            {frenchSpaces(
              "Tous les modules sont validés : vous recevez la médaille d'honneur de la formation continue !",
            )}
          </p>
        )}
      </header>
      <div className={css.buttons}>
        <BigButton icon={ArrowLeft} label="Retour au module" onTap={onClose} />
        <BigButton
          secondary
          icon={RotateCcw}
          label="Refaire le test"
          onTap={onRepeat}
          testId="formation_refaire_test"
        />
      </div>
      <h2 className={css.heading}>CORRECTION</h2>
      {reviews.map((review, at) => (
        <AnswerReviewCard
          key={at}
          review={review}
          question={questions.find(({ number }) => number === review.number)}
          onReread={reread(review.page.id)}
        />
      ))}
    </>
  );
}

/**
 * Three cases: failed, passed with a medal won just now, passed with the medal already there.
 * `newMedal` holds the medal's name, so it goes straight into the sentence.
 */
function verdictOf({ passed, newMedal }: TestResult): string {
  if (!passed) return 'Pas encore la médaille : relisez les pages indiquées ci-dessous, puis recommencez le test.';
  return newMedal ? `Bravo ! Vous gagnez la ${newMedal}.` : 'Module validé : vous avez déjà sa médaille.';
}
