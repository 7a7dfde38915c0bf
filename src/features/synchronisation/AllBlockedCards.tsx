/*
 * Sorts the blocked changes by etat into conflicts and refusals, and offers one card of common
 * buttons per group that is large enough. Keeping the phone's version and retrying start at the
 * tap, while giving up goes through a dialog first. Every choice is carried out inside act; while
 * act is absent the buttons get no handler. The two groups are counted apart, so one card can show
 * without the other.
 */
import { Cloud, RotateCw, Smartphone, Trash2 } from 'lucide';
import { useApp } from '../../app';
import { abandonRefused, keepServerVersion, retryRefused } from '../../data/mainStore/decisions';
import type { BlockedOperation } from '../../data/mainStore/queue';
import { BigButton } from '../../ui/BigButton';
import { SectionCard } from '../../ui/cards/SectionCard';
import { confirm } from '../../ui/ConfirmDialog';
import css from './BlockedCard.module.css';
import { decideOn, keepHere, type Decision } from './decideOn';
import type { Act } from './useAct';

/** One reason often holds a whole class of marks: nobody settles a hundred cards one by one. */
export function AllBlockedCards({ blocked, act }: { blocked: readonly BlockedOperation[]; act: Act }) {
  const app = useApp();
  const conflicts = blocked.filter(({ etat }) => etat === 'conflit');
  const refused = blocked.filter(({ etat }) => etat === 'refusee');
  // Takes the list as it was when this render ran, so the number named in the dialog is the number
  // of changes decided on, even if blocked changes while the dialog is open.
  const decide = (changes: readonly BlockedOperation[], decision: Decision) =>
    act?.(() => decideOn(app, changes, decision));
  const ask = async (title: string, text: string, yes: string) =>
    confirm(app.navigator, { title, text, yes, no: 'Garder', danger: true });

  // The answer is awaited before act is called, so act is not occupied while the teacher is still
  // reading.
  const dropConflicts = async () => {
    const title = `Abandonner ces ${conflicts.length} modifications ?`;
    const text =
      'Ce que vous avez saisi sur ce téléphone sera remplacé par ce que le serveur a reçu de votre autre appareil.';
    if (await ask(title, text, 'Tout abandonner')) await decide(conflicts, keepServerVersion);
  };
  const dropRefused = async () => {
    // A single creation among the refusals is enough for the extra warning: with creer_classe and
    // three enregistrer_note, the text also says that what was added will leave the phone.
    const hasNew = refused.some(({ type }) => type.startsWith('creer_'));
    const title = `Annuler ces ${refused.length} modifications ?`;
    const text = `Elles ne seront pas envoyées au serveur. La version du serveur sera reprise à la prochaine connexion.${hasNew ? " Une école, une classe ou un élève que le serveur n'a pas encore sera retiré de ce téléphone, avec ce que vous y avez saisi." : ''}`;
    if (await ask(title, text, 'Tout annuler')) await decide(refused, abandonRefused);
  };
  const subtitle = 'Vous pouvez aussi choisir pour chacune, plus bas.';
  return (
    <>
      {conflicts.length >= many && (
        <SectionCard title={`${conflicts.length} modifications faites aussi ailleurs`} subtitle={subtitle}>
          <div className={css.actions}>
            <BigButton
              icon={Smartphone}
              label="Garder tout ce qui est sur ce téléphone"
              onTap={act && (() => act(() => keepHere(app, conflicts)))}
            />
            <BigButton
              secondary
              icon={Cloud}
              label="Garder tout ce qui est sur le serveur"
              onTap={act && dropConflicts}
            />
          </div>
        </SectionCard>
      )}
      {refused.length >= many && (
        <SectionCard title={`${refused.length} modifications refusées par le serveur`} subtitle={subtitle}>
          <div className={css.actions}>
            <BigButton icon={RotateCw} label="Tout réessayer" onTap={act && (() => decide(refused, retryRefused))} />
            <BigButton secondary icon={Trash2} label="Tout annuler" onTap={act && dropRefused} />
          </div>
        </SectionCard>
      )}
    </>
  );
}
/**
 * Inclusive and per group: three conflicts and five refusals give only the card of the refusals.
 */
const many = 4;
