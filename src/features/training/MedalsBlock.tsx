import { Award, Trophy } from 'lucide';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { MedalBadge } from '../../ui/icons/MedalBadge';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { Catalogue } from './catalogue';
import css from './medals.module.css';

/** Every medal there is; those won shine. */
export const MedalsBlock = ({ catalogue: { courses, medalCount, honour } }: { catalogue: Catalogue }) => (
  <SurfaceCard>
    <section className={css.medals}>
      <div className={css.head}>
        <AppIcon icon={Award} colour="var(--on-warm)" />
        <h2 className={css.title}>Mes médailles</h2>
        <span className={css.count} data-testid="formation_nb_medailles">
          {medalCount} / {courses.length}
        </span>
      </div>
      <div className={css.badges}>
        {courses.map(({ id, icon, medal }) => (
          <MedalBadge key={id} icon={icon} earned={medal.won} size={40} name={medal.name} />
        ))}
        <MedalBadge icon={Trophy} earned={honour.won} size={40} name={honour.name} />
      </div>
      <p className="body-text">
        {frenchSpaces(
          honour.won
            ? "Bravo : tous les modules sont validés. Vous avez la médaille d'honneur de la formation continue."
            : "Une médaille par module validé, et la médaille d'honneur quand tous les modules le sont.",
        )}
      </p>
    </section>
  </SurfaceCard>
);
