/*
 * Lets the teacher pick the captain of a team from its members, or none, and closes with the
 * chosen value.
 */
import { RadioRows } from '../../ui/choices/RadioRows';
import { useRoute } from '../../ui/navigator';
import { DraggableSheet } from '../../ui/DraggableSheet';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { EpsTeam } from './epsGroup';

interface CaptainSheetProps {
  team: EpsTeam;
  members: readonly { readonly value: string; readonly label: string }[];
}
/** Answers the captain of a team; the empty text for none. */
export function CaptainSheet({ team, members }: CaptainSheetProps) {
  // Given to the rows as `onChange`, so a pick answers at once without a confirming button.
  // Leaving the sheet differs from picking « Aucun capitaine », which answers the empty text.
  const { close } = useRoute();
  const title = `Capitaine de « ${team.name} »`;
  return (
    <DraggableSheet title={frenchSpaces(title)} restsAt={[0.25, 0.6, 0.9]} opensAt={0.6}>
      <div style={{ '--control': 'var(--chosen)' }}>
        <RadioRows
          label={title}
          options={[{ value: '', label: 'Aucun capitaine' }, ...members]}
          value={team.captain ?? ''}
          onChange={close}
        />
      </div>
    </DraggableSheet>
  );
}
