/*
 * Shows one tile on the welcome screen for the activity chosen to stand there. `ActivityCard`
 * follows the teacher's activities and the chosen one, and draws one of three tiles: an invitation
 * to choose or add, a committee still to come, or one that opens. The link of the section and the
 * invitation lead to the same sheet.
 */
import { ClipboardCheck, UsersRound } from 'lucide';
import { useApp, type App } from '../../../app';
import { committees, isCommitteeReady, type CommitteeKind } from '../../../core/committees';
import { routes } from '../../../routes';
import { ActivityTile } from '../../../ui/cards/ActivityTile';
import { HomeSection } from '../../../ui/cards/HomeSection';
import { useNotifier } from '../../../ui/navigator';
import { committeeLooks, extraActivities } from '../../profile';

/**
 * The sheet is loaded when it is first asked for, not with the welcome screen.
 */
const chooseHomeActivity = async (app: App) => (await import('./HomeActivitySheet')).chooseHomeActivity(app);

/** « Gestion quotidienne » on the welcome screen: the committee that the teacher chose to have there. */
export function DailyManagementSection() {
  const app = useApp();
  return (
    <HomeSection
      icon={ClipboardCheck}
      title="Gestion quotidienne"
      link="Choisir"
      onLink={() => chooseHomeActivity(app)}
    >
      <ActivityCard />
    </HomeSection>
  );
}

function ActivityCard() {
  const app = useApp();
  const { chosenExtraActivities, homeExtraActivity } = app.service(extraActivities);
  // With activities in the profile there is something to choose from; without any, the tile leads
  // to the profile to add one.
  const follows = useNotifier(chosenExtraActivities).length > 0;
  const kind = useNotifier(homeExtraActivity);
  if (!kind)
    return (
      <ActivityTile
        icon={UsersRound}
        tint="vert"
        title={follows ? 'Choisir mon activité' : 'Ajouter mon activité extra-scolaire'}
        onTap={() => (follows ? chooseHomeActivity(app) : app.navigator.open(routes.profile, { at: 'activities' }))}
        testId="carte_activite_accueil"
      />
    );
  const { label, subtitle } = committees[kind];
  const given = { ...committeeLooks[kind], title: label, subtitle, testId: 'carte_activite_accueil' };
  // Such a committee can be chosen, but its tile answers with a message and has no quick entry.
  if (!isCommitteeReady(kind)) {
    const text = `« ${label} » : le contenu est en préparation. La carte s'activera dans une prochaine version.`;
    return <ActivityTile {...given} soon onTap={() => app.navigator.showTimedMessage(text)} />;
  }
  const open = () => openCommittee(app, kind);
  // For the canteen the shortcut goes straight to the day's entry; for the others it opens the
  // committee, as the tile does.
  const quickAdd =
    kind === 'cantine'
      ? {
          label: 'Saisir les rationnaires du jour',
          onTap: async () => (await import('../../canteen')).quickCanteenEntry(app),
        }
      : { label: `Ajouter dans « ${label} »`, onTap: open };
  return <ActivityTile {...given} onTap={open} quickAdd={quickAdd} />;
}

/**
 * The canteen has a route of its own; the other committees share one and are told apart by its
 * argument.
 */
const openCommittee = ({ navigator }: App, committee: CommitteeKind) =>
  committee === 'cantine' ? navigator.open(routes.canteen) : navigator.open(routes.committees, { committee });
