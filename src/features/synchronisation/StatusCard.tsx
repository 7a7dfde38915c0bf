/*
 * Shows the overall sync status in words and the actions that its cause calls for. The texts come
 * from summaries and whereChangesAre, which also take the modules with waiting records into
 * account. A lost session can be taken back here, a phone no longer authorised leads to support,
 * and a manual synchronisation is offered in all cases. Apart from the support button, the actions
 * run through act and have no handler while it is absent.
 */
import { LogIn, MessageCircle, MonitorSmartphone, RefreshCw } from 'lucide';
import { useApp } from '../../app';
import { formatDateWithTime } from '../../core/days';
import { sendEverything } from '../../data/moduleRecords/allModules';
import type { SyncStatus } from '../../data/sync/status';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { ExpandableSection } from '../../ui/cards/ExpandableSection';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { useRoute } from '../../ui/navigator';
import { account } from '../account';
import { sendAndNameSheets } from '../sheets';
import css from './StatusCard.module.css';
import { summaries, whereChangesAre } from './statusTexts';
import type { Act } from './useAct';

/**
 * Handed to the support screen as the message, hence written in the teacher's own voice.
 */
const shutOutMessage =
  "Le serveur ne reconnaît plus mon téléphone : mes notes n'y sont plus sauvegardées. Rouvrez-lui mon compte, s'il vous plaît.";

interface StatusCardProps {
  status: SyncStatus;
  ofModules: readonly string[];
  act: Act;
}

export function StatusCard({ status, ofModules, act }: StatusCardProps) {
  const app = useApp();
  const { showTimedMessage } = useRoute();
  const { state, cause, message, lastSuccessAt } = status;
  const takeSession = async () => {
    // What comes back is a reason for refusal to show; an empty result means that there is nothing
    // to tell.
    const refusal = await app.service(account).takeSessionHere();
    if (refusal) showTimedMessage(refusal);
  };
  // The first line becomes the heading, which screen readers announce when it changes; the others
  // become paragraphs keyed by their own text, so they must differ from each other.
  const [summary, ...more] = summaries(status, ofModules);
  // Being signed out and having the session elsewhere share one button and one action; only icon
  // and label depend on this.
  const signedOut = cause === 'deconnecte';
  // The technical message appears only in the states impossible and suspendue. The manual
  // synchronisation starts records and sheets together: if one fails, act sees the failure at once
  // while the other still runs on.
  return (
    <SurfaceCard>
      <div className={css.status}>
        <h2 className="title" aria-live="polite">
          {summary}
        </h2>
        {more.map((line) => (
          <p key={line}>{line}</p>
        ))}
        <p className="body-text">{whereChangesAre(status, ofModules)}</p>
        {lastSuccessAt && (
          <p className="body-text">Dernière synchronisation&nbsp;: {formatDateWithTime(lastSuccessAt)}</p>
        )}
        {message && (state === 'impossible' || state === 'suspendue') && (
          <div className={css.details}>
            <ExpandableSection title="Détails techniques" testId="details_techniques">
              <p className={css.message}>{message}</p>
            </ExpandableSection>
          </div>
        )}
        {(signedOut || cause === 'sessionAilleurs') && (
          <BigButton
            icon={signedOut ? LogIn : MonitorSmartphone}
            label={signedOut ? 'Connecter' : 'Utiliser ici'}
            onTap={act && (() => act(takeSession))}
            testId="utiliser_ici_synchro"
          />
        )}
        {cause === 'autorisation' && (
          <BigButton
            icon={MessageCircle}
            label="Écrire au service client"
            onTap={() => app.navigator.open(routes.support, { message: shutOutMessage, about: 'compte' })}
          />
        )}
        <BigButton
          secondary
          icon={RefreshCw}
          label="Synchroniser maintenant"
          busy={!act || state === 'enCours'}
          onTap={act && (() => act(() => Promise.all([sendEverything(app), sendAndNameSheets(app)])))}
        />
      </div>
    </SurfaceCard>
  );
}
