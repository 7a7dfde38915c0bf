/*
 * Gathers the refused changes of a list and lets the teacher retry or give up all of them with one
 * tap. Retrying goes straight to act, and giving up waits for a confirmed dialog before it takes
 * the same path. Conflicts are filtered out, so they neither count towards the threshold nor are
 * touched by the buttons.
 */
import { RotateCw, Trash2 } from 'lucide';
import { useApp } from '../../app';
import { abandonRefused, retryRefused } from '../../data/mainStore/decisions';
import type { BlockedOperation } from '../../data/mainStore/queue';
import { BigButton } from '../../ui/BigButton';
import { SectionCard } from '../../ui/cards/SectionCard';
import { confirm } from '../../ui/ConfirmDialog';
import css from './BlockedCard.module.css';
import { decideOn, type Decision } from './decideOn';
import type { Act } from './useAct';

/** One reason often refuses a whole class of marks: nobody settles a hundred cards one by one. */
export function AllRefusedCard({ blocked, act }: { blocked: readonly BlockedOperation[]; act: Act }) {
  // Must stay above the early return below: a hook has to run on each render, whatever the number
  // of refusals.
  const app = useApp();
  const refused = blocked.filter(({ etat }) => etat === 'refusee');
  if (refused.length < 4) return null;
  // True as soon as one refusal is a creation; the dialog then warns that the added school, class
  // or pupil goes too.
  const hasNew = refused.some(({ type }) => type.startsWith('creer_'));
  const decide = (decision: Decision) => act?.(() => decideOn(app, refused, decision));
  const abandonIfSure = async () => {
    const sure = await confirm(app.navigator, {
      title: `Annuler ces ${refused.length} modifications ?`,
      text: `Elles ne seront pas envoyées au serveur. La version du serveur sera reprise à la prochaine connexion.${hasNew ? " Une école, une classe ou un élève que le serveur n'a pas encore sera retiré de ce téléphone, avec ce que vous y avez saisi." : ''}`,
      yes: 'Tout annuler',
      no: 'Garder',
      danger: true,
    });
    // Any answer but a yes leaves the refused changes as they are.
    if (sure) await decide(abandonRefused);
  };
  return (
    <SectionCard
      title={`${refused.length} modifications refusées par le serveur`}
      subtitle="Vous pouvez aussi choisir pour chacune, plus bas."
    >
      <div className={css.actions}>
        <BigButton icon={RotateCw} label="Tout réessayer" onTap={act && (() => decide(retryRefused))} />
        <BigButton secondary icon={Trash2} label="Tout annuler" onTap={act && abandonIfSure} />
      </div>
    </SectionCard>
  );
}
