/*
 * Builds the gate that announces a version: its number, at most five news lines, the phase block,
 * and the way to put it off. Both components take their state from useUpdates; tapping the last
 * button calls postponeUpdate, which stores the moment in the controller and sets a fresh state.
 */
import { CloudDownload } from 'lucide';
import { counted } from '../../../core/numbers';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { isBusy } from '../updateState';
import { useUpdates } from '../useUpdates';
import { Gate } from './Gate';
import css from './Gate.module.css';
import { ProposalPhase } from './ProposalPhase';

/** Over everything once a new version can be had; it may be put off for two days. */
export function UpdateProposalScreen() {
  const { state } = useUpdates();
  const { version = '', news = [] } = state.manifest ?? {};
  return (
    <Gate icon={CloudDownload} title="Nouvelle version disponible" testId="ecran_proposition_maj">
      <p>Version {version}</p>
      {news.length > 0 && (
        <ul className={css.news}>
          {news.slice(0, 5).map((line) => (
            <li key={line}>
              <span aria-hidden>•&nbsp;&nbsp;</span>
              {frenchSpaces(line)}
            </li>
          ))}
        </ul>
      )}
      <div className={css.phase}>
        <ProposalPhase />
      </div>
      <Postponement />
      <p className={css.quiet}>Vos classes, vos élèves et vos fiches sont conservés pendant la mise à jour.</p>
    </Gate>
  );
}

function Postponement() {
  const { controller, state } = useUpdates();
  // No way out is offered while a transfer, check or installation runs, nor while Android waits
  // for a confirmation.
  if (isBusy(state) || state.phase === 'confirmation') return null;
  if (!controller.mayPostpone)
    return <p className={css.obliged}>Cette mise à jour est maintenant obligatoire pour continuer.</p>;
  const days = controller.daysLeft;
  // The three labels share one action. With 2 days left it reads "Plus tard (encore 2 jours)"; at
  // 0 the count is dropped, and being offline gets its own wording.
  const label =
    days > 0
      ? `Plus tard (encore ${counted(days, 'jour')})`
      : state.checkStatus === 'horsLigne'
        ? 'Pas de connexion : continuer sans mettre à jour'
        : 'Continuer sans mettre à jour';
  return (
    <TextButton label={frenchSpaces(label)} onTap={controller.postponeUpdate} testId="proposition_maj_plus_tard" />
  );
}
