import type { App } from '../../app';
import { askAboutSharing } from '../profile';
import { isInvited, sendRatingAnswer } from './reviewRequests';

/**
 * Once a screen is seen: asks the teacher to rate the application where the backend wants it. One offer at a time, and
 * none over a page or dialog that was opened meanwhile: `app.service(ratingOffer)(screen.id)`, or `()` for the home screen,
 * which asks about sharing by itself.
 */
export const ratingOffer = (app: App) => {
  const { navigator, requests } = app;
  let offering = false;
  const offer = async (over: number | undefined): Promise<void> => {
    const isOnTop = () => navigator.routes.value.at(-1)?.id === over;
    if (over !== undefined && isOnTop()) await askAboutSharing(app);
    if (!(await isInvited(requests)) || !isOnTop()) return;
    const { askForReview } = await import('./RatingDialog');
    const answer = await askForReview(navigator);
    if (answer !== 'envoye') await sendRatingAnswer(requests, answer ?? 'plus_tard');
  };
  return async (over?: number): Promise<void> => {
    if (offering) return;
    offering = true;
    await offer(over).finally(() => (offering = false));
  };
};
