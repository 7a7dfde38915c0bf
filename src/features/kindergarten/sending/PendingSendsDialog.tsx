/*
 * Lists the changes that need a decision and lets the teacher settle one of them. Each card
 * compares the text held on this device with the server's, then offers buttons whose handlers are
 * built in the dialog. A decision is written to the home's store first, and only then does the
 * dialog close with true, which makes the button that opened it lower its count and synchronise.
 */
import { counted } from '../../../core/numbers';
import { acceptServerVersion, keepLocalVersion, type RecordToCheck } from '../../../data/moduleRecords/decisions';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Dialog } from '../../../ui/Dialog';
import { useRoute } from '../../../ui/navigator';
import { AnswerButton } from '../../../ui/AnswerButton';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { Tap } from '../../../ui/useTap';
import { pupilFullName } from '../../pupils';
import { confirmGivingUp } from '../../synchronisation';
import type { KindergartenHome } from '../home/KindergartenHome';
import css from './PendingSendsDialog.module.css';
import { recordSummary } from './recordSummary';

interface PendingSendsDialogProps {
  home: KindergartenHome;
  waiting: readonly RecordToCheck[];
  /** All that is not sent yet. */
  pending: number;
}

/** The changes in conflict or refused, one card each; answers true once the teacher has settled one. */
export function PendingSendsDialog({ home, waiting, pending }: PendingSendsDialogProps) {
  const { close } = useRoute();
  // Builds a tap handler and does nothing by itself. The dialog closes only once the decision is
  // awaited, so one that fails leaves it open. One opening settles one change: with 3 waiting, the
  // opener then counts 2.
  const settle = (decision: typeof keepLocalVersion, id: string) => async () => {
    await decision(home.state.value.store!, id);
    close(true);
  };
  const giveUp =
    ({ op_id, onlyHere }: RecordToCheck) =>
    async () => {
      // Giving up takes the server's version, as in a conflict, but asks first. The last pair of
      // parentheses runs the handler that settle returns; without it nothing would happen.
      if (await confirmGivingUp(home.app, onlyHere)) await settle(acceptServerVersion, op_id)();
    };
  // From all classes in the state, so that a change about a pupil of another class still gets its
  // name.
  const pupils = home.state.value.classes.flatMap(({ record }) => record.eleves);
  // An id that no pupil bears gives undefined, and the card then leaves the name out.
  const nameOf = (id: string | null) => {
    const pupil = pupils.find(({ student_id }) => student_id === id);
    return pupil && pupilFullName(pupil);
  };
  // The paragraph stands only where no change awaits a decision. A count of 0 says that everything
  // is sent, 1 takes "elle partira", and 2 or more "elles partiront".
  return (
    <Dialog title="Synchronisation maternelle" actions={<AnswerButton label="Fermer" />}>
      {waiting.length === 0 && (
        <p>
          {frenchSpaces(
            pending === 0
              ? 'Tout est envoyé : aucun document en attente.'
              : `${counted(pending, 'saisie')} en attente d'envoi : ${pending > 1 ? 'elles partiront' : 'elle partira'} avec le réseau.`,
          )}
        </p>
      )}
      <div className={css.cards}>
        {waiting.map((change) => (
          <ChangeCard
            key={change.op_id}
            change={change}
            pupil={nameOf(change.student_id)}
            settle={settle}
            onGiveUp={giveUp(change)}
          />
        ))}
      </div>
    </Dialog>
  );
}

interface ChangeCardProps {
  change: RecordToCheck;
  /** Whom the record is about, where it is about one pupil. */
  pupil: string | undefined;
  /**
   * Both decisions share this signature; the card passes the one that its button stands for.
   */
  settle: (decision: typeof keepLocalVersion, id: string) => () => Promise<void>;
  onGiveUp: Tap;
}

function ChangeCard({ change, pupil, settle, onGiveUp }: ChangeCardProps) {
  // Says on which side the record was withdrawn: "ici" replaces the text of this device,
  // "ailleurs" that of the server.
  const { withdrawn } = change;
  // Any other state is shown as a refusal, which offers giving up instead of a choice between two
  // versions.
  const isConflict = change.etat === 'conflit';
  return (
    <SurfaceCard>
      <article className={css.card}>
        <h3 className="title">
          {isConflict ? 'Conflit' : 'Refusé'} · {change.message || 'À vérifier'}
        </h3>
        {pupil && <p>{pupil}</p>}
        <p className={css.content}>
          {frenchSpaces(`Sur cet appareil : ${withdrawn === 'ici' ? 'retiré' : recordSummary(change.here)}`)}
        </p>
        {(isConflict || change.onServer) && (
          <p className={css.content}>
            {frenchSpaces(
              `Version du serveur : ${withdrawn === 'ailleurs' ? 'retiré' : recordSummary(change.onServer)}`,
            )}
          </p>
        )}
        {isConflict ? (
          <div className={css.choices}>
            <TextButton look="filled" label="Conserver mon document" onTap={settle(keepLocalVersion, change.op_id)} />
            <TextButton
              look="outlined"
              label="Conserver celui du serveur"
              onTap={settle(acceptServerVersion, change.op_id)}
            />
          </div>
        ) : (
          <>
            <p className="body-text">
              Votre saisie reste conservée. Corrigez la cause du refus, puis relancez la synchronisation.
            </p>
            <TextButton look="outlined" label="Abandonner cette saisie" onTap={onGiveUp} />
          </>
        )}
      </article>
    </SurfaceCard>
  );
}
