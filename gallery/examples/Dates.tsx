import { useState } from 'react';
import { useRoute } from '../../src/ui/navigator';
import { TextButton } from '../../src/ui/TextButton';
import { pickDate, pickDateRange, pickTime } from '../../src/ui/dates/pickers';

const year = { first: '2026-09-01', last: '2027-08-31', today: '2026-10-05' };

export default function Examples() {
  const { navigator } = useRoute();
  const [answer, setAnswer] = useState<unknown>();
  return (
    <>
      <TextButton
        look="outlined"
        label="Une date"
        onTap={async () =>
          setAnswer(await pickDate(navigator, { ...year, initial: '2026-10-14', help: 'Jour à consulter' }))
        }
      />
      <TextButton
        look="outlined"
        label="Des dates"
        onTap={async () =>
          setAnswer(
            await pickDateRange(navigator, {
              ...year,
              initial: { first: '2026-10-05', last: '2026-10-09' },
              help: 'Dates de la colonne 1',
              confirm: 'Valider',
            }),
          )
        }
      />
      <TextButton
        look="outlined"
        label="Une heure"
        onTap={async () => setAnswer(await pickTime(navigator, { initial: '08:30' }))}
      />
      <output>{JSON.stringify(answer)}</output>
    </>
  );
}
