import { expect, test, vi } from 'vitest';
import type { RequestClient } from '../../../api/requestClient';
import { ServerRefusal, TimeoutError } from '../../../core/errors';
import { fetchDisciplines } from './lookUps';

test.each([
  ['refuses what it does not know is asked without it', new ServerRefusal(400, undefined, 'Inconnu'), 2],
  ['is silent is not waited for twice', new TimeoutError(), 1],
])('a backend that %s', async (_, failure, times) => {
  const ask = vi.fn().mockRejectedValueOnce(failure).mockResolvedValue({ disciplines: [] });
  const asked = fetchDisciplines({ ask } as unknown as RequestClient, 'CM1', { withExercises: true });
  await asked.catch((failed: unknown) => expect(failed).toBe(failure));
  expect(ask).toHaveBeenCalledTimes(times);
});
