/*
 * Shows one group of the opened class and sends its edits back through the shared `opened` object.
 * `changeGroup` rewrites this group alone, while choosing pupils and undoing a removal go through
 * `change` on the whole list, because they can concern other groups. Team edits take the same
 * path, since `teamActions` is handed `changeGroup`. The screen keeps no state of its own:
 * members, captain, teams and the line above the teams all follow from one group object.
 */
import { Plus, UserPlus } from 'lucide';
import { useApp } from '../../app';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { ColourDot, cssColour } from '../../ui/icons/ColourDot';
import { BigButton } from '../../ui/BigButton';
import { MenuButton } from '../../ui/MenuButton';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PageHeader } from '../../ui/pages/PageHeader';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { CaptainStar } from './ColouredCard';
import { chooseGroupMembers, membersWithoutTeam, placesOf, putBack, removePupilFromEpsGroup } from './membership';
import type { OpenedEpsGroups } from './openEpsGroups';
import type { EpsGroup, EpsTeam } from './epsGroup';
import css from './EpsGroupDetailScreen.module.css';
import { showEpsPupilPicker } from './PupilPicker';
import { TeamCard } from './TeamCard';
import { teamActions } from './teamActions';
import { useEpsGroups } from './useEpsGroups';
import { counted } from '../../core/numbers';

interface EpsGroupDetailScreenProps {
  opened: OpenedEpsGroups;
  groupId: string;
}

/** One group: its members, its captain and its teams. */
export default function EpsGroupDetailScreen({ opened, groupId }: EpsGroupDetailScreenProps) {
  const { navigator } = useApp();
  const { showTimedMessage } = useRoute();
  const { groups, change } = useEpsGroups(opened);
  // The id must belong to a group in the list: without a match, taking `members` out of undefined
  // throws during the render.
  const group = groups.find(({ id }) => id === groupId)!;
  const { members, teams, name } = group;
  // The edit runs on the list that `change` passes in, not on the one drawn last; the other groups
  // go through as the same objects.
  const changeGroup = (edit: (group: EpsGroup) => EpsGroup) =>
    change((all) => all.map((other) => (other.id === groupId ? edit(other) : other)));
  const actions = teamActions(navigator, opened, groupId, changeGroup);

  // `places` leaves this group out. With it included, its own ticked members would be marked as
  // about to be taken from it.
  const addPupilsToEpsGroup = async () => {
    const chosen = await showEpsPupilPicker(navigator, {
      title: `Élèves de « ${name} »`,
      of: groupId,
      begun: opened.begun,
      candidates: opened.pupils,
      nameOf: opened.nameOf,
      chosen: members,
      places: placesOf(groups.filter(({ id }) => id !== groupId)),
    });
    // Undefined leaves the groups alone, but an empty set is truthy, so unticking everybody and
    // confirming does go through.
    if (chosen) await change((all) => chooseGroupMembers(all, groupId, chosen));
  };

  const removeFromGroup = async (pupil: string) => {
    // Has to be read before the change below, because afterwards the list no longer tells which
    // place the pupil had.
    const before = opened.groups.value;
    await changeGroup((current) => removePupilFromEpsGroup(current, pupil));
    showTimedMessage('Élève retiré du groupe.', {
      label: 'Annuler',
      several: (count) => `${count} élèves retirés du groupe.`,
      // Undoing works on the groups as they are by then. A pupil who has meanwhile been put in a
      // group stays there; otherwise `putBack` gets the earlier list and a test that matches this
      // pupil alone, rather than the earlier list replacing the current one.
      run: () => change((all) => (placesOf(all).has(pupil) ? all : putBack(all, before, (other) => other === pupil))),
    });
  };

  return (
    <Page
      header={
        <PageHeader
          showBack
          title={name}
          subtitle={counted(members.length, 'élève')}
          actions={
            <span className={css.dot}>
              <ColourDot colour={group.colour} size={22} />
            </span>
          }
        />
      }
      footer={
        <PageFoot>
          <BigButton icon={UserPlus} label="Ajouter des élèves" onTap={addPupilsToEpsGroup} />
        </PageFoot>
      }
    >
      <div>
        <h2 className="title">Membres</h2>
        <p className="body-text">Touchez ⋮ pour désigner le capitaine.</p>
      </div>
      <SurfaceCard padding={members.length > 0 ? 0 : 14}>
        {members.length > 0 ? (
          <Members opened={opened} group={group} onChange={changeGroup} onRemove={removeFromGroup} />
        ) : (
          <p>{frenchSpaces('Aucun élève dans ce groupe. Utilisez « Ajouter des élèves ».')}</p>
        )}
      </SurfaceCard>
      <div className={css.heading}>
        <div>
          <h2 className="title">Équipes</h2>
          <p className="body-text">{frenchSpaces(teamsLine(group))}</p>
        </div>
        <TextButton
          icon={Plus}
          label="Créer"
          unavailable={members.length === 0 && "Ajoutez d'abord des élèves au groupe."}
          onTap={actions.createEpsTeam}
        />
      </div>
      {members.length > 0 ? (
        teams.map((team) => <TeamCard key={team.id} team={team} opened={opened} actions={actions} />)
      ) : (
        <p className="body-text">Ajoutez d'abord des élèves au groupe.</p>
      )}
    </Page>
  );
}

/**
 * Two members with one of them in a team give « 1 membre sans équipe. ». A team without members
 * counts as a team here, so the hint that teams are optional is then gone.
 */
function teamsLine(group: EpsGroup): string {
  if (group.teams.length === 0) return 'Facultatif : divisez le groupe en équipes.';
  const others = membersWithoutTeam(group);
  return others > 0 ? `${counted(others, 'membre')} sans équipe.` : 'Tous les membres ont une équipe.';
}

interface MembersProps {
  opened: OpenedEpsGroups;
  group: EpsGroup;
  onChange: (edit: (group: EpsGroup) => EpsGroup) => Promise<void>;
  onRemove: (pupil: string) => Promise<void>;
}
function Members({ opened, group, onChange, onRemove }: MembersProps) {
  const places = placesOf(group.teams);
  // Called with a pupil while drawing, it gives the handler for that row's menu. Removal has its
  // own callback because it offers an undo; the captain options set or clear the one `captain`
  // field, so naming a new captain replaces the earlier one.
  const choose = (pupil: string) => (option: 'capitaine' | 'retirer_capitaine' | 'retirer') =>
    option === 'retirer'
      ? onRemove(pupil)
      : onChange((current) => ({ ...current, captain: option === 'capitaine' ? pupil : undefined }));
  return (
    <ul>
      {opened.membersOf(group).map((pupil) => {
        const isCaptain = pupil === group.captain;
        return (
          <li key={pupil} className={css.member}>
            <span className={css.avatar} style={{ '--group': cssColour(group.colour) }}>
              {opened.initialsOf(pupil)}
            </span>
            <div className={css.texts}>
              <span className="emphasis">{opened.nameOf(pupil)}</span>
              <Roles isCaptain={isCaptain} team={places.get(pupil)} />
            </div>
            <MenuButton
              label="Options"
              about={opened.nameOf(pupil)}
              items={isCaptain ? captainOptions : memberOptions}
              onChoose={choose(pupil)}
            />
          </li>
        );
      })}
    </ul>
  );
}

/**
 * `as const` keeps the values as literal types; widened to string they would no longer fit the
 * options that `choose` accepts.
 */
const remove = { value: 'retirer', label: 'Retirer du groupe' } as const;
const memberOptions = [{ value: 'capitaine', label: 'Désigner capitaine' } as const, remove];
const captainOptions = [{ value: 'retirer_capitaine', label: 'Retirer le rôle de capitaine' } as const, remove];

/**
 * For a pupil who is neither captain nor in a team the condition is falsy, and React draws nothing
 * instead of an empty span.
 */
const Roles = ({ isCaptain, team }: { isCaptain: boolean; team: EpsTeam | undefined }) =>
  (isCaptain || team) && (
    <span className={css.roles}>
      {isCaptain && (
        <span className={css.role}>
          <CaptainStar /> Capitaine
        </span>
      )}
      {team && (
        <span className={css.role}>
          <ColourDot colour={team.colour} size={10} /> {team.name}
        </span>
      )}
    </span>
  );
