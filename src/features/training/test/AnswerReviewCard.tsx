/*
 * Shows how one test question was answered: a mark for the whole, the choices that matter, the
 * explanation and a way back to the page. The review holds only positions of choices, so their
 * texts are looked up in the question.
 */
import { BookOpen, Check, CircleCheck, CircleX, X } from 'lucide';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './AnswerReviewCard.module.css';
import type { AnswerReview, Question } from './testContent';

interface AnswerReviewCardProps {
  review: AnswerReview;
  /**
   * Without it the card still stands, with the number but no text and no choices.
   */
  question: Question | undefined;
  /** Nothing where the course has no such page. */
  onReread: (() => void) | undefined;
}

/** One question with the right choices and those that were ticked. */
export const AnswerReviewCard = ({ review, question, onReread }: AnswerReviewCardProps) => (
  <SurfaceCard>
    <section className={css.review}>
      <h3 className={css.question}>
        <AppIcon
          icon={review.right ? CircleCheck : CircleX}
          size={22}
          colour={review.right ? 'var(--vert)' : 'var(--rose)'}
        />
        <span>
          {review.number}. {frenchSpaces(question?.text ?? '')}
        </span>
      </h3>
      <ul className={css.choices}>
        {question?.choices.map((choice, place) => {
          // Positions count from 0 in the question's own order of choices, so that list must not
          // be sorted or filtered first.
          const right = review.rightChoices.includes(place);
          const ticked = review.ticked.includes(place);
          // With right choices 0 and 2 and ticks on 0 and 1, three rows appear: 0 right and
          // ticked, 1 ticked but wrong, 2 right but missed. Any other choice is left out.
          if (!right && !ticked) return null;
          // `undefined` removes `data-right` altogether; React would write `false` out as text,
          // and a style for the bare attribute would match it.
          return (
            <li key={place} className={css.choice} data-right={right || undefined}>
              <AppIcon icon={right ? Check : X} size={18} />
              <span>
                {frenchSpaces(choice)}
                {ticked && <em>{right ? '  (votre réponse)' : '  (votre réponse, fausse)'}</em>}
              </span>
            </li>
          );
        })}
      </ul>
      {review.explanation && <p className="body-text">{frenchSpaces(review.explanation)}</p>}
      {review.page.title && (
        <div className={css.reread}>
          <TextButton icon={BookOpen} label={frenchSpaces(`À revoir : ${review.page.title}`)} onTap={onReread} />
        </div>
      )}
    </section>
  </SurfaceCard>
);
