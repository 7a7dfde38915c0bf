/*
 * Shows one blocked change with the choices that fit it: phone or server version for a conflict,
 * retry or give up for anything else. A conflict also gets two columns built from
 * conflictComparisonRows. Choices run through act on a list of just this change, and giving up a
 * refusal first counts what depends on it, so that the dialog can tell the full loss.
 */
import { Cloud, RotateCw, Smartphone, Trash2 } from 'lucide';
import { useApp } from '../../app';
import { counted } from '../../core/numbers';
import { abandonRefused, dependentsOf, keepServerVersion, retryRefused } from '../../data/mainStore/decisions';
import type { BlockedOperation } from '../../data/mainStore/queue';
import { BigButton } from '../../ui/BigButton';
import { SectionCard } from '../../ui/cards/SectionCard';
import { confirm } from '../../ui/ConfirmDialog';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import css from './BlockedCard.module.css';
import { conflictComparisonRows, wasDeletedElsewhere } from './conflictComparisonRows';
import { decideOn, keepHere, type Decision } from './decideOn';
import type { Act } from './useAct';

/** A change that the backend did not take, and what can be done with it. */
export function BlockedCard({ blocked, act }: { blocked: BlockedOperation; act: Act }) {
  const app = useApp();
  const { type, etat, description, message } = blocked;
  const inConflict = etat === 'conflit';
  // Gives back a handler rather than running anything, or a falsy value while act is absent, which
  // leaves the button without an action.
  const decide = (decision: Decision) => act && (() => act(() => decideOn(app, [blocked], decision)));
  // Kept in a constant because it serves twice: its presence enables the button, and it is what
  // runs after the confirmation.
  const abandon = decide(abandonRefused);
  const abandonIfSure = async () => {
    const store = await app.api.getMainStore();
    // Counted at the tap, not at render, so the dialog tells the state of that moment. Without a
    // store the count is 0 and the sentence about further losses is left out.
    const dependents = store ? (await dependentsOf(store.db, blocked)).length : 0;
    const alsoLost =
      dependents > 0
        ? ` Ce que vous avez saisi dedans (${counted(dependents, 'modification')}) sera abandonné aussi.`
        : '';
    // A description that already quotes a name stays as it is, to avoid quotes within quotes; a
    // plain one such as Note becomes « Note », with non-breaking spaces inside.
    const named = description.includes('«') ? description : `«\u00a0${description}\u00a0»`;
    // A refused creation has nothing on the server to fall back on, so the text announces a
    // removal instead of a return to the server's version.
    const after = type.startsWith('creer_')
      ? "Le serveur n'en a pas de version : ce que vous aviez ajouté sera retiré de ce téléphone."
      : 'La version du serveur sera reprise à la prochaine connexion.';
    const sure = await confirm(app.navigator, {
      title: 'Annuler cette modification ?',
      text: frenchSpaces(`${named} ne sera pas envoyée au serveur. ${after}${alsoLost}`),
      yes: 'Annuler la modification',
      no: 'Garder',
      danger: true,
    });
    if (sure) await abandon?.();
  };
  return (
    <SectionCard
      title={`${inConflict ? 'Conflit' : 'Refusée par le serveur'} — ${description}`}
      subtitle={inConflict && wasDeletedElsewhere(blocked) ? deletedText : (message ?? undefined)}
    >
      {inConflict && <Versions of={blocked} />}
      <div className={css.actions}>
        {inConflict ? (
          <>
            <BigButton
              icon={Smartphone}
              label="Garder la version de ce téléphone"
              onTap={act && (() => act(() => keepHere(app, [blocked])))}
            />
            <BigButton secondary icon={Cloud} label="Garder la version du serveur" onTap={decide(keepServerVersion)} />
          </>
        ) : (
          <>
            <BigButton icon={RotateCw} label="Réessayer" onTap={decide(retryRefused)} />
            <BigButton secondary icon={Trash2} label="Annuler cette modification" onTap={abandon && abandonIfSure} />
          </>
        )}
      </div>
    </SectionCard>
  );
}

/**
 * Takes the place of the server's own message when the record was deleted elsewhere, because
 * keeping the phone's version then also brings the record back.
 */
const deletedText =
  'Supprimé sur votre autre appareil depuis votre dernière connexion. Garder la version de ce téléphone le fait revenir.';

function Versions({ of }: { of: BlockedOperation }) {
  const fields = conflictComparisonRows(of);
  // Both columns walk the same rows in the same order, so a field stands at the same height on
  // either side. The label is the React key, so labels must differ within one change.
  const column = (title: string, side: 'here' | 'onServer') => (
    <section className={css.version}>
      <h3 className={css.name}>{title}</h3>
      {fields.map((field) => (
        <p key={field.label}>
          {field.label}
          {'\u00a0'}: {field[side]}
        </p>
      ))}
    </section>
  );
  return (
    <div className={css.versions}>
      {column('Version de ce téléphone', 'here')}
      {column('Version du serveur', 'onServer')}
    </div>
  );
}
