/*
 * Plays one tutorial as swiped pages. The index in `current` drives the pages, the progress marks
 * and the two buttons, and both swipes and buttons change it. Arriving at the last step marks the
 * tutorial as seen through the tutorial service, and the button there closes the screen and opens
 * the destination, if there is one.
 */
import { X } from 'lucide';
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { IconButton } from '../../ui/IconButton';
import { SwipedPages } from '../../ui/lists/SwipedPages';
import { useRoute } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import { openPageByRoute } from '../home';
import type { Tutorial } from './catalogue';
import { TutorialStepCapture } from './TutorialStepCapture';
import css from './TutorialOverlayScreen.module.css';
import { tutorials } from './tutorials';

/** One tutorial, a step on each page; the last one leads to the screen that it presents. */
export default function TutorialOverlayScreen({ tutorial }: { tutorial: Tutorial }) {
  const app = useApp();
  const { close } = useRoute();
  // Counts from 0, while the texts show `at + 1`. At index 1 of 4 steps, two marks are done and
  // the text says step 2 of 4.
  const [current, setCurrent] = useState(0);
  const { id, titre, etapes, destination } = tutorial;
  // True from the start where there is a single step, which then counts as seen as soon as it is
  // shown.
  const last = current === etapes.length - 1;
  // Reaching the last page is what counts, however the teacher then leaves. Going back and forth
  // runs this again, which does no harm: `markTutorialSeen` returns early for an id that it
  // already has.
  useEffect(() => {
    if (last) void app.service(tutorials).markTutorialSeen(id);
  }, [app, id, last]);
  // Closes before it opens the destination, so that the tutorial does not stay beneath the new
  // page. The cross in the header closes without going anywhere.
  const end = () => {
    close();
    if (destination) void openPageByRoute(app, destination);
  };
  return (
    <main className={css.screen}>
      <header className={css.header}>
        <IconButton icon={X} label="Fermer" onTap={() => close()} testId="fermer_tutoriel" />
        <div className={css.titles}>
          <p className={css.kind}>TUTORIEL</p>
          <h1 className={css.title}>{titre}</h1>
        </div>
      </header>
      <div className={css.progress} aria-hidden>
        {etapes.map((_, at) => (
          <span key={at} data-done={at <= current || undefined} />
        ))}
      </div>
      <div className={css.pages} data-testid="pages_tutoriel">
        <SwipedPages
          index={current}
          onIndexChange={setCurrent}
          pages={etapes.map((step, at) => ({
            key: String(at),
            content: (
              <section className={css.step}>
                <TutorialStepCapture step={step} number={at + 1} />
                <div className={css.card}>
                  <p className={css.place}>
                    Étape {at + 1} sur {etapes.length}
                  </p>
                  <h2 className={css.stepTitle}>{step.titre}</h2>
                  <p className={css.text}>{step.texte}</p>
                </div>
              </section>
            ),
          }))}
        />
      </div>
      <footer className={css.footer}>
        <TextButton
          look="outlined"
          label="Précédent"
          onTap={current > 0 ? () => setCurrent(current - 1) : undefined}
          testId="etape_precedente"
        />
        <TextButton
          look="filled"
          label={!last ? 'Suivant' : destination ? 'Essayer maintenant' : 'Terminer'}
          onTap={last ? end : () => setCurrent(current + 1)}
          testId="etape_suivante"
        />
      </footer>
    </main>
  );
}
