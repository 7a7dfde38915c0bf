import { ProgressBar } from '../../../ui/states/ProgressBar';
import { downloadFraction, type UpdateState } from '../updateState';

/** The bar of an update that runs: as long as what has come, or moving without an end. */
export function TransferProgress({ state, height = 8 }: { state: UpdateState; height?: number }) {
  const fraction = state.phase === 'telechargement' ? downloadFraction(state) : undefined;
  const value = state.phase === 'confirmation' ? 1 : fraction;
  return <ProgressBar height={height} label="Mise à jour" {...(value !== undefined && { value })} />;
}
