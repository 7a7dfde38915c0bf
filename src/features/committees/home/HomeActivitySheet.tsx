/*
 * Asks the teacher for one activity, or none, and acts on the answer. The sheet itself saves
 * nothing: it closes with a value, and the function that showed it through the navigator then
 * opens the profile or stores the choice. Both read the same service, which supplies the
 * activities offered and the one chosen so far.
 */
import { useState } from 'react';
import { useApp, type App } from '../../../app';
import { committees, isCommitteeReady, type CommitteeKind } from '../../../core/committees';
import { routes } from '../../../routes';
import { AnswerButton } from '../../../ui/AnswerButton';
import { RadioRows } from '../../../ui/choices/RadioRows';
import { Sheet } from '../../../ui/Sheet';
import { committeeLooks, extraActivities } from '../../profile';
import css from './HomeActivitySheet.module.css';

/**
 * The choice is wrapped in an object so that "Aucune", held as undefined, is still a truthy answer
 * and can be told from a sheet left without answering.
 */
type Answer = 'profil' | { readonly chosen: CommitteeKind | undefined };

/** Which of the teacher's activities the welcome screen shows. */
export async function chooseHomeActivity(app: App): Promise<void> {
  const answer = await app.navigator.show<Answer>(<HomeActivitySheet />);
  // An empty answer matches neither branch, so the stored choice stays as it was.
  if (answer === 'profil') await app.navigator.open(routes.profile, { at: 'activities' });
  else if (answer) await app.service(extraActivities).saveHomeActivity(answer.chosen);
}

/**
 * Stands for undefined among the radio values; it is turned back into undefined when the answer is
 * built.
 */
const none = 'aucune';

function HomeActivitySheet() {
  const { chosenExtraActivities, homeExtraActivity } = useApp().service(extraActivities);
  // The stored choice only sets the first selection; after that the tapped row counts until the
  // sheet closes.
  const [chosen, setChosen] = useState<CommitteeKind | typeof none>(homeExtraActivity.value ?? none);
  const kinds = chosenExtraActivities.value;
  const options = kinds.map((kind) => ({
    value: kind,
    label: committees[kind].label,
    description: isCommitteeReady(kind) ? committees[kind].subtitle : 'Bientôt disponible',
    icon: committeeLooks[kind].icon,
  }));
  // With no activity in the profile there are neither rows nor a save button, which leaves the way
  // to the profile.
  return (
    <Sheet title="Mon activité sur l'accueil">
      <div className={css.content}>
        <p className="body-text">
          {kinds.length === 0
            ? "Vous n'avez pas encore indiqué d'activité extra-scolaire. Choisissez-la dans votre profil."
            : "Choisissez l'activité affichée sous le registre d'appel et le journal de classe."}
        </p>
        {kinds.length > 0 && (
          <RadioRows
            label="Mon activité sur l'accueil"
            options={[...options, { value: none, label: 'Aucune' }]}
            value={chosen}
            onChange={setChosen}
          />
        )}
        <div className={css.actions}>
          <AnswerButton label="Modifier mes activités" answer="profil" />
          {kinds.length > 0 && (
            <AnswerButton look="filled" label="Enregistrer" answer={{ chosen: chosen === none ? undefined : chosen }} />
          )}
        </div>
      </div>
    </Sheet>
  );
}
