import { expect, test } from 'vitest';
import type { RequestClient } from '../../../api/requestClient';
import { ServerRefusal, TimeoutError } from '../../../core/errors';
import { fetchDisciplines } from './lookUps';

test.each([
  ['refuses what it does not know is asked without it', new ServerRefusal(400, undefined, 'Inconnu'), 2],
  ['is silent is not waited for twice', new TimeoutError(), 1],
])('a backend that %s', async (_, failure, times) => {
  let asked = 0;
  const ask = () => (++asked === 1 ? Promise.reject(failure) : Promise.resolve({ disciplines: [] }));
  await Promise.allSettled([fetchDisciplines({ ask } as unknown as RequestClient, 'CM1', { withExercises: true })]);
  expect(asked).toBe(times);
});
