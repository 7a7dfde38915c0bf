/*
 * Draws one team as a coloured card with its captain and members, and offers what can be done with
 * it. The card changes nothing itself: a tap or a menu choice calls one of the given actions with
 * the team.
 */
import { ColourDot } from '../../ui/icons/ColourDot';
import { MenuButton } from '../../ui/MenuButton';
import { CaptainLine, ColouredCard } from './ColouredCard';
import type { OpenedEpsGroups } from './openEpsGroups';
import type { EpsTeam } from './epsGroup';
import type { TeamActions } from './teamActions';
import css from './TeamCard.module.css';

interface TeamCardProps {
  team: EpsTeam;
  opened: OpenedEpsGroups;
  actions: TeamActions;
}

export function TeamCard({ team, opened, actions }: TeamCardProps) {
  // The value of each option is the action itself, so `onChoose` just calls it with the team and a
  // new option needs no further case. Naming a captain is left out for a team without members, as
  // there would be nobody to choose.
  const options = [
    { value: actions.chooseEpsTeamMembers, label: 'Choisir les membres' },
    ...(team.members.length > 0 ? [{ value: actions.chooseEpsTeamCaptain, label: 'Désigner le capitaine' }] : []),
    { value: actions.edit, label: 'Nom et couleur' },
    { value: actions.remove, label: "Supprimer l'équipe", danger: true },
  ];
  return (
    <ColouredCard
      colour={team.colour}
      onTap={() => actions.chooseEpsTeamMembers(team)}
      menu={<MenuButton label="Options de l'équipe" about={team.name} items={options} onChoose={(run) => run(team)} />}
    >
      <span className={css.name}>
        <ColourDot colour={team.colour} size={14} />
        <strong className="title">{`${team.name}  ·  ${team.members.length}`}</strong>
      </span>
      <CaptainLine name={opened.nameOf(team.captain)} />
      {team.members.length > 0 ? (
        <span className="body-text">{opened.membersOf(team).map(opened.nameOf).join(', ')}</span>
      ) : (
        <span className={css.nobody}>Aucun membre · touchez pour en ajouter</span>
      )}
    </ColouredCard>
  );
}
