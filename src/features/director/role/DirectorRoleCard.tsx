/*
 * Shows how far the request for the director's role has come and offers the step that fits. A
 * pending request can be cancelled and, if it has no proof, completed; in any other state a new
 * one can be asked for. The card keeps no state of its own: it draws what `state` holds and calls
 * `onChanged` after an action, so that its owner brings the new state.
 */
import { BadgeCheck, Upload } from 'lucide';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { withDe } from '../../../core/frenchWords';
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { confirm } from '../../../ui/ConfirmDialog';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import {
  directorStatus,
  needsAnswer,
  dateTimeLabel,
  FreshnessLine,
  type DirectorState,
  type RoleRequest,
  type DirectorFetchResult,
  type Reload,
} from '../../direction';
import css from './role.module.css';

interface DirectorRoleCardProps {
  state: DirectorFetchResult<DirectorState>;
  /**
   * Called with the changed part where the outcome is known, and without an argument where the
   * state has to be asked for again.
   */
  onChanged: Reload<DirectorState>;
}

/** What the space is for, and how far the request for the role has come. */
export function DirectorRoleCard({ state, onChanged }: DirectorRoleCardProps) {
  const { api } = useApp().service(directorStatus);
  const { navigator, showFailure } = useRoute();
  const { demande: request } = state.data;
  const pending = request?.statut === 'EN_ATTENTE';
  const open = (to: typeof routes.directorRequest) => async () => {
    // The state is asked for again only if the opened screen gives back a truthy result; a plain
    // return leaves it as it is.
    if (await navigator.open(to)) void onChanged();
  };
  const cancel = async () => {
    const question = {
      title: 'Annuler votre demande ?',
      text: 'La preuve envoyée sera supprimée : pour diriger un établissement, il faudra tout remplir à nouveau.',
      no: 'Non',
      danger: true,
    };
    // Nothing is sent unless the question is answered with yes, as the proof is lost with the
    // request.
    if (!(await confirm(navigator, question))) return;
    try {
      await api.cancelRoleRequest();
      // `request!` holds because the button for this is drawn only while a request is pending.
      // With `ANNULEE` the request is no longer pending, and the card offers a new one.
      void onChanged({ demande: { ...request!, statut: 'ANNULEE' } });
    } catch (failure) {
      showFailure(directorErrorText(failure));
      void onChanged(); // the answer alone may have been lost
    }
  };
  // All the buttons share this: on an offline copy they get `needsAnswer`, since the request may
  // have moved on since the copy was made.
  const unavailable = state.fromOfflineCopy && needsAnswer;
  return (
    <>
      <FreshnessLine answer={state} />
      <SectionCard title="Vous dirigez une école ?">
        <p className="body-text">
          L'Espace Directeur réunit les effectifs, les classes, les enseignants et les résultats de votre établissement,
          en lecture seule. Le rôle est accordé par le concepteur après vérification.
        </p>
        {request && <p className={css.status}>{frenchSpaces(requestStatusText(request))}</p>}
        {pending && !request.preuve_type && (
          <p className={css.warning}>
            Votre demande n'a pas encore de preuve&nbsp;: joignez la photo de votre avis de nomination ou le contact de
            votre conseiller pédagogique pour qu'elle soit examinée.
          </p>
        )}
        <div className={css.buttons}>
          {pending && !request.preuve_type && (
            <TextButton
              look="filled"
              icon={Upload}
              label="Compléter ma demande"
              unavailable={unavailable}
              onTap={open(routes.directorProof)}
              testId="completer_demande"
            />
          )}
          {pending ? (
            <TextButton look="outlined" label="Annuler ma demande" unavailable={unavailable} onTap={cancel} />
          ) : (
            <TextButton
              look="filled"
              icon={BadgeCheck}
              label="Demander le rôle Directeur"
              unavailable={unavailable}
              onTap={open(routes.directorRequest)}
            />
          )}
        </div>
      </SectionCard>
    </>
  );
}

export function requestStatusText({ statut, cree_le, nom_etablissement = '', motif }: RoleRequest): string {
  if (statut === 'EN_ATTENTE')
    return `Demande envoyée le ${dateTimeLabel(cree_le)} pour « ${nom_etablissement} » : en cours d'examen.`;
  // The reason's own final dot is cut before one is added: `Photo illisible.` gives `Demande
  // refusée : Photo illisible.` and no reason gives `Demande refusée.`
  if (statut === 'REFUSEE') return `Demande refusée${motif ? ` : ${motif.replace(/\.$/, '')}` : ''}.`;
  // Here `motif` is read as the name of whoever directs the school now, not as a reason.
  if (statut === 'REMISE') return `« ${nom_etablissement} » est maintenant sous la direction ${withDe(motif ?? '')}.`;
  // A status unknown here gives an empty text.
  return statut === 'ANNULEE' ? 'Demande annulée.' : '';
}
