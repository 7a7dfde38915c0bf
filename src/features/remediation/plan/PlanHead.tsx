/*
 * Draws the top of a weekly plan: a band with its title, the facts of the week, then one card for
 * each group's objectives. Whether the plan follows a level group decides both the level line and
 * the wording of the cards. Tapping a card passes its objectives to the caller, which does the
 * editing.
 */
import { Pencil } from 'lucide';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { GroupObjectives } from '../guides/weekObjectives';
import type { ModuleContext } from '../module/moduleContext';
import css from './PlanHead.module.css';
import { levelOfGroup, planBandTitle, planPeriod } from './planTexts';
import type { WeeklySessionPlan } from './weekPlan';
import { AppIcon } from '../../../ui/icons/AppIcon';

interface PlanHeadProps {
  context: ModuleContext;
  plan: WeeklySessionPlan;
  /**
   * Receives the objectives of the tapped card, so one handler serves all groups.
   */
  onTap: (objectives: GroupObjectives) => Promise<void>;
}

/** Which week it is, for whom, and what each group works towards. */
export function PlanHead({ context: { className }, plan, onTap }: PlanHeadProps) {
  const { week, theme, days, objectives, followed } = plan;
  // A plan for one level group takes its level from the label of its first objective, or from an
  // empty label if there is none. Otherwise the class name is joined to a fixed text: "CE2 A"
  // gives "CE2 A · classe en deux groupes", and an empty name leaves just the second part, without
  // the dot.
  const level = followed
    ? levelOfGroup(objectives[0]?.groupLabel ?? '')
    : [className, 'classe en deux groupes'].filter(Boolean).join(' · ');
  return (
    <>
      <div className={css.head} data-discipline={plan.discipline}>
        <h2 className={css.band} data-testid="plan_feuille_bandeau">
          {planBandTitle(plan)}
        </h2>
        <div className={css.facts}>
          <p>{['Semaine', week, planPeriod(days)].filter(Boolean).join(' ')}</p>
          {theme && <p>{frenchSpaces(`Thème : ${theme}`)}</p>}
          <p>{frenchSpaces(`Niveau : ${level}`)}</p>
        </div>
      </div>
      {objectives.map((each) => (
        <Objectives key={each.groupId} of={each} alone={followed !== undefined} onTap={onTap} />
      ))}
    </>
  );
}

interface ObjectivesProps extends Pick<PlanHeadProps, 'onTap'> {
  of: GroupObjectives;
  /** The class is one group. */
  alone: boolean;
}
/**
 * With a single group the card begins with "Objectif", as there is no other to tell it from; with
 * two, the group's label comes first. The month objective is left out when empty.
 */
function Objectives({ of, alone, onTap }: ObjectivesProps) {
  const { groupId, groupLabel, weekObjective, monthObjective, edited } = of;
  return (
    <SurfaceCard testId={`plan_objectif_${groupId}`} onTap={() => onTap(of)}>
      <span className={css.objective}>
        <strong>{frenchSpaces(`${alone ? 'Objectif' : `${groupLabel} – objectif`} : ${weekObjective}`)}</strong>
        {monthObjective && <em>{frenchSpaces(`Objectif du mois : ${monthObjective}`)}</em>}
        <span className={css.hint}>
          <AppIcon icon={Pencil} size={14} />
          {edited ? 'Objectif modifié · toucher pour changer' : 'Toucher pour modifier'}
        </span>
      </span>
    </SurfaceCard>
  );
}
