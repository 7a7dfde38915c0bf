/*
 * Shows how a class is organised for one discipline and lets the teacher change it. A tap opens a
 * sheet with the two-group class first, then the level groups of the guide. A new choice is saved
 * while the planned sessions are placed again, and a timed message tells the result and how many
 * sessions moved.
 */
import { Network } from 'lucide';
import type { App } from '../../../app';
import { counted } from '../../../core/numbers';
import { useApp } from '../../../app';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { ChoiceSheet } from '../../../ui/dialogs/ChoiceSheet';
import { levelGroupsOf } from '../guides/lookups';
import type { ModuleScreenProps } from '../module/ModulePage';
import { disciplineLabel } from '../module/paths';
import { chooseProgrammingDates } from '../programming/chooseProgrammingDates';
import { placeSessions } from '../programming/placeSessions';
import { loadClassConfig } from '../records/classConfiguration';
import { organisationLabel, saveRemediationOrganisation } from './organisation';

interface OrganisationProps extends ModuleScreenProps {
  /** The level group that the class follows; nothing for the class in two groups. */
  organisation: string | undefined;
}

/** How the class is taught in this discipline; a tap changes it. */
export function OrganisationCard(given: OrganisationProps) {
  const app = useApp();
  const current = organisationLabel(given.context, given.discipline, given.organisation);
  return (
    <NavigationTile
      icon={Network}
      title="Organisation de la remédiation"
      subtitle={`${current}. Touchez pour choisir la classe hétérogène ou un groupe de niveau de l'école.`}
      onTap={() => chooseRemediationOrganisation(app, given)}
    />
  );
}

/**
 * The choice sheet needs a value for the class in two groups, because an undefined answer already
 * means that nothing was chosen. Elsewhere that organisation is undefined.
 */
const inTwoGroups = '';

async function chooseRemediationOrganisation(
  app: App,
  { context, discipline, organisation }: OrganisationProps,
): Promise<void> {
  const { navigator } = app;
  // Turns the sheet's value back into what organisationLabel expects, so options and final message
  // use the same words as the card.
  const label = (id: string) => organisationLabel(context, discipline, id || undefined);
  const chosen = await navigator.show<string>(
    <ChoiceSheet
      icon={Network}
      title="Organisation de la remédiation"
      subtitle={disciplineLabel(discipline)}
      current={organisation ?? inTwoGroups}
      options={[
        {
          value: inTwoGroups,
          label: label(inTwoGroups),
          description: 'Vos élèves, répartis en deux groupes ; plans en deux colonnes.',
        },
        ...levelGroupsOf(context.guide, discipline).map(({ id }) => ({
          value: id,
          label: label(id),
          description:
            "Groupe de niveau de l'école : vous recevez les élèves de ce niveau venant de plusieurs classes ; plans au niveau du groupe.",
        })),
      ]}
    />,
  );
  // Closing the sheet or tapping the current organisation ends here: nothing is written and no
  // session moves.
  if (chosen === undefined || chosen === (organisation ?? inTwoGroups)) return;
  // Dates come first, because saveRemediationOrganisation throws when the class has no
  // configuration yet.
  if (!(await loadClassConfig(context))) await chooseProgrammingDates(app, context);
  // The save is handed over as a callback, to run on the editing context that placeSessions
  // supplies.
  const { moved } = await placeSessions(app, context, {}, (editing) =>
    saveRemediationOrganisation(editing, discipline, chosen || undefined),
  );
  // Added only when something moved: with moved at 0, the message stops after the name of the
  // organisation.
  const reprogrammed = ` ${counted(moved, 'séance prévue suit', 'séances prévues suivent')} les nouveaux plans.`;
  navigator.showTimedMessage(`Organisation enregistrée : ${label(chosen)}.${moved > 0 ? reprogrammed : ''}`);
}
