/*
 * Shows a class that is taught as a single level group. From the evaluated levels it works out
 * which pupils now belong to another group, and that one result feeds both the warning with their
 * number and the line under each pupil's name. The organisation card and the class creation button
 * get the same three props.
 */
import { TriangleAlert } from 'lucide';
import { counted } from '../../../core/numbers';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { aserLevelName } from '../evaluations/evaluations';
import { documentedGroupOfLevel, findLevelGroup, levelGroupLabel } from '../guides/lookups';
import type { ModuleScreenProps } from '../module/ModulePage';
import { PupilList } from '../module/PupilList';
import { LevelGroupClassButton } from './LevelGroupClassButton';
import css from './LevelGroupView.module.css';
import { pupilsToOrient } from './organisation';
import { OrganisationCard } from './OrganisationCard';

interface LevelGroupViewProps extends ModuleScreenProps {
  organisation: string;
  /** The level of each evaluated pupil. */
  levels: ReadonlyMap<string, string>;
}

/** A class that is one level group of the school: all its pupils work together. */
export function LevelGroupView({ context, discipline, organisation, levels }: LevelGroupViewProps) {
  const { guide } = context;
  const given = { context, discipline, organisation };
  // Holds only the pupils whose level leads to a known group other than this one, each with that
  // group's identifier. Those without an evaluated level are absent.
  const elsewhere = pupilsToOrient(context, discipline, organisation, levels);
  // A group that the guide doesn't know gives an empty list, and the notice below then names no
  // level.
  const taken = findLevelGroup(guide, discipline, organisation)?.niveaux_ids ?? [];
  const names = taken.map((id) => aserLevelName(context, id, id)).join(' et ');
  // The group to move to is looked up first, so a pupil of another group is never shown as being
  // at the group's level.
  const lineOf = (pupilId: string) => {
    const target = elsewhere.get(pupilId);
    if (target)
      return (
        <span className={css.elsewhere}>
          <AppIcon icon={TriangleAlert} size={16} />
          <span>À orienter vers le {levelGroupLabel(guide, discipline, target)}</span>
        </span>
      );
    // Reached only by pupils with nothing to signal: a documented group for their level means they
    // are in the right place, otherwise they read as not evaluated.
    return documentedGroupOfLevel(guide, discipline, levels.get(pupilId)) ? 'Niveau du groupe' : 'Non évalué';
  };
  return (
    <>
      <OrganisationCard {...given} />
      <LevelGroupClassButton {...given} />
      <NoticeCard
        tone="neutre"
        message={`Groupe de niveau de l'école (dispositif des guides) : niveaux ${names}. Les élèves de cette liste forment le groupe ; inscrivez-y ceux que vous recevez des autres classes. Après chaque évaluation, les élèves dont le niveau relève d'un autre groupe sont signalés : la décision se prend entre collègues ou avec le directeur.`}
      />
      {elsewhere.size > 0 && (
        <NoticeCard
          tone="alerte"
          message={`${counted(elsewhere.size, 'élève')} à orienter vers un autre groupe de niveau.`}
        />
      )}
      <section>
        <SectionTitle text="Élèves du groupe" />
        <PupilList label="Élèves du groupe" context={context} lineOf={lineOf} />
      </section>
    </>
  );
}
