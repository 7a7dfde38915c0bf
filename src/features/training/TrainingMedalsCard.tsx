/*
 * Draws a card with the course medals already won, and opens the training screen on a tap. It
 * reads the catalogue through `copy` and not through `load`, unlike the training screen itself.
 */
import { Award, Trophy } from 'lucide';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { MedalBadge } from '../../ui/icons/MedalBadge';
import { useLoaded } from '../../ui/states/useLoaded';
import css from './medals.module.css';
import { training } from './training';

/** The medals won in « Formation continue »; no room is taken before the first one. */
export function TrainingMedalsCard() {
  const app = useApp();
  const { value: catalogue, retry } = useLoaded(app.service(training).catalogue.copy);
  // Empty while there is no catalogue, which gives the same `null` below as a catalogue without a
  // won medal. The honour medal alone doesn't bring the card up.
  const won = catalogue?.courses.filter(({ medal }) => medal.won) ?? [];
  if (!catalogue || won.length === 0) return null;
  // Reads the copy again after the navigator's promise resolves, as medals may have been added to
  // it.
  const open = async () => {
    await app.navigator.open(routes.training);
    void retry();
  };
  return (
    <SurfaceCard onTap={() => open()} testId="medailles_formation">
      <span className={css.medals}>
        <span className={css.head}>
          <AppIcon icon={Award} colour="var(--on-warm)" />
          <span className={css.title}>Mes médailles · Formation continue</span>
          <ChevronIcon />
        </span>
        <span className={css.badges}>
          {catalogue.honour.won && <MedalBadge earned icon={Trophy} size={36} name={catalogue.honour.name} />}
          {won.map(({ id, icon, medal }) => (
            <MedalBadge key={id} earned icon={icon} size={36} name={medal.name} />
          ))}
        </span>
      </span>
    </SurfaceCard>
  );
}
