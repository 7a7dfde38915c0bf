import { CloudAlert } from 'lucide';
import { listProblemOperations } from '../../../data/moduleRecords/decisions';
import { TextButton } from '../../../ui/TextButton';
import type { KindergartenHome } from '../home/KindergartenHome';
import { PendingSendsDialog } from './PendingSendsDialog';

/** Shows what the backend did not take, for the teacher to settle. */
export function PendingSendsButton({ home, busy }: { home: KindergartenHome; busy: boolean }) {
  const open = async () => {
    const store = home.state.value.store!;
    const [waiting, { pending }] = await Promise.all([listProblemOperations(store), store.countOperations()]);
    if (!home.isShown()) return;
    const settled = await home.app.navigator.show(
      <PendingSendsDialog home={home} waiting={waiting} pending={pending} />,
    );
    if (!settled) return;
    home.change({ problems: waiting.length - 1 });
    void home.synchronise(); // the other phones learn of the decision now, not at the next tap
  };
  return (
    <TextButton
      icon={CloudAlert}
      look="outlined"
      label="Envois en attente"
      testId="envois_maternelle"
      onTap={busy ? undefined : open}
    />
  );
}
