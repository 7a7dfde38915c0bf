/*
 * Lists the tutorials under the headings of their groups, below a ring with the share already
 * seen. `TutorialsScreen` takes the state from `useTutorials` and tells each `TutorialRow` whether
 * its tutorial was seen, so that a row needs no state of its own. A tap on a row opens the
 * tutorial with the whole object as parameter, as the card on the welcome screen does.
 */
import { Check } from 'lucide';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import type { Tutorial } from './catalogue';
import { TutorialStepCapture } from './TutorialStepCapture';
import { seenCount, stepsText } from './texts';
import css from './TutorialsScreen.module.css';
import { useTutorials } from './useTutorials';

/** All tutorials by subject, and how many the teacher has seen. */
export function TutorialsScreen() {
  const { state, ready } = useTutorials();
  // Without a state, the message waits for `ready`; until then nothing is drawn, so it does not
  // flash up during loading. Past this line there is at least one tutorial, and `seen / total`
  // cannot divide by zero: 3 of 12 fill 25% of the ring.
  if (!state) return ready && <p className={css.none}>Aucun tutoriel pour l'instant.</p>;
  const seen = seenCount(state);
  const total = state.tutorials.length;
  return (
    <div className={css.list}>
      <SurfaceCard>
        <div className={css.summary}>
          <span className={css.ring} style={{ '--part': `${(seen / total) * 100}%` }}>
            {seen}/{total}
          </span>
          <div className={css.texts}>
            <h2 className={css.title}>Tutoriels vus</h2>
            <p className={css.hint}>
              Les fonctions que vous n'utilisez pas encore sont proposées en premier sur l'accueil.
            </p>
          </div>
        </div>
      </SurfaceCard>
      {state.groups.map(({ id, titre }) => {
        // Groups keep the order of the catalogue, and so do the tutorials within each.
        const tutorials = state.tutorials.filter(({ groupe }) => groupe === id);
        // A group without tutorials gets no heading. The comparison matters: a bare length of 0
        // would be printed by React.
        return (
          tutorials.length > 0 && (
            <section key={id} className={css.group}>
              <h2 className={css.heading}>{titre.toLocaleUpperCase('fr')}</h2>
              {tutorials.map((tutorial) => (
                <TutorialRow key={tutorial.id} tutorial={tutorial} seen={state.seen.has(tutorial.id)} />
              ))}
            </section>
          )
        );
      })}
    </div>
  );
}

function TutorialRow({ tutorial, seen }: { tutorial: Tutorial; seen: boolean }) {
  const { navigator } = useApp();
  return (
    <SurfaceCard
      padding="10px 12px"
      radius={16}
      testId={`tutoriel_${tutorial.id}`}
      onTap={() => navigator.open(routes.tutorial, { tutorial })}
    >
      <span className={css.row}>
        <span className={css.capture}>
          <TutorialStepCapture step={tutorial.etapes[0]!} compact />
        </span>
        <span className={css.texts}>
          <span className={css.title}>{tutorial.titre}</span>
          <span className={css.hint}>{stepsText(tutorial)}</span>
        </span>
        {seen ? (
          <span role="img" aria-label="Déjà vu">
            <AppIcon icon={Check} size={22} colour="var(--accent)" />
          </span>
        ) : (
          <span className={css.new}>À découvrir</span>
        )}
      </span>
    </SurfaceCard>
  );
}
