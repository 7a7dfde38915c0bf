/*
 * Shows the proposed tutorial, the share of tutorials seen and a way to the full list. The state
 * comes from `useTutorials`; `DiscoverAppCard` counts over all of it and spreads it into
 * `TutorialOfTheDay`, which draws either the proposal or a word of praise. Nothing is chosen here:
 * the card follows the state that the tutorial service publishes.
 */
import { Play } from 'lucide';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ProgressBar } from '../../ui/states/ProgressBar';
import css from './DiscoverAppCard.module.css';
import { TutorialStepCapture } from './TutorialStepCapture';
import { isNewFor } from './tutorialOfTheDay';
import type { TutorialState } from './tutorials';
import { seenCount, stepsText } from './texts';
import { useTutorials } from './useTutorials';

/** On the welcome screen: a function that the teacher may not know yet. */
export function DiscoverAppCard() {
  const { navigator } = useApp();
  const { state } = useTutorials();
  // The service publishes no state while it has no tutorial, so `total` is at least 1 below and
  // the division for the progress bar is sound: 3 seen of 12 give 0.25.
  if (!state) return null;
  const seen = seenCount(state);
  const total = state.tutorials.length;
  return (
    <SurfaceCard colour="var(--surface)" padding="12px 14px 4px" testId="carte_decouvrir_appli">
      <div className={css.card}>
        <TutorialOfTheDay {...state} />
        <ProgressBar value={seen / total} height={6} label="Tutoriels vus" />
        <div className={css.foot}>
          <p>
            {seen} {seen < 2 ? 'tutoriel vu' : 'tutoriels vus'} sur {total}
          </p>
          <button
            type="button"
            className={css.all}
            data-testid="tous_les_tutoriels"
            onClick={() => void navigator.open(routes.tips, { openTutorials: true })}
          >
            Tous les tutoriels ›
          </button>
        </div>
      </div>
    </SurfaceCard>
  );
}

/**
 * The proposal may already have been seen, since marking it does not choose another; then 'déjà
 * vu' stands beside its steps. It is undefined once all that can be offered were seen, which in a
 * kindergarten class can be before the count reaches the total. Its first step exists, because the
 * catalogue drops tutorials without steps.
 */
function TutorialOfTheDay({ tutorialOfTheDay: tutorial, seen, openedScreens }: TutorialState) {
  const { navigator } = useApp();
  // A tutorial that names no screens counts as new until it is seen.
  const isNew = tutorial && !seen.has(tutorial.id) && isNewFor(tutorial, openedScreens);
  return (
    <>
      <header className={css.head}>
        <h2 className={css.kind}>DÉCOUVRIR L'APPLI</h2>
        {isNew && <span className={css.new}>Nouveau pour vous</span>}
      </header>
      {tutorial ? (
        <button
          type="button"
          className={css.today}
          aria-label={`Tutoriel : ${tutorial.titre}`}
          data-testid="lancer_tutoriel_du_jour"
          onClick={() => void navigator.open(routes.tutorial, { tutorial })}
        >
          <span className={css.capture}>
            <TutorialStepCapture step={tutorial.etapes[0]!} compact />
          </span>
          <span className={css.texts}>
            <span className={css.title}>{tutorial.titre}</span>
            <span className={css.hook}>{tutorial.accroche}</span>
            <span className={css.steps}>
              {stepsText(tutorial)}
              {seen.has(tutorial.id) && ' · déjà vu'}
            </span>
          </span>
          <span className={css.play}>
            <AppIcon icon={Play} size={22} />
          </span>
        </button>
      ) : (
        <p className={css.done}>Bravo&nbsp;: vous avez découvert toutes les fonctions présentées.</p>
      )}
    </>
  );
}
