/*
 * Takes `runWithProgress` through three waits started by the same button: one left and then
 * fulfilled, one left and then failed, one waited out. Each tap adds the two ends of a new promise
 * to `works`, so the test decides when and how each work finishes.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../testing/showInApplication';
import { NoConnectionError } from '../core/errors';
import { runWithProgress } from './ProgressDialog';
import { TextButton } from './TextButton';

test('whoever waits for long may leave: the work goes on, and opens nothing over what is done since', async () => {
  const works: { end: (value: string) => void; fail: (reason: Error) => void }[] = [];
  const work = () => new Promise<string>((end, fail) => works.push({ end, fail }));
  const [awaited, late]: [unknown[], string[]] = [[], []];
  const run = async () =>
    awaited.push(await runWithProgress(navigator, work, { late: (value) => void late.push(value) }));
  // `run` reads `navigator` only when the button is tapped, and by then this line has set it.
  const { screen, phone, navigator } = showInApplication(<TextButton label="Imprimer" onTap={run} />);
  const leave = async () => {
    fireEvent.click(screen.getByText('Imprimer'));
    await screen.findByText('Un instant…');
    expect(screen.queryByText('Ne plus attendre')).toBeNull();
    await phone.clock.advance(5000);
    fireEvent.click(await screen.findByText('Ne plus attendre'));
    await expect.poll(() => navigator.top).toBe(0);
  };
  await leave();
  works[0]!.end('PDF');
  await expect.poll(() => late).toEqual(['PDF']);
  await leave();
  works[1]!.fail(new NoConnectionError());
  await screen.findByText(/^Ce que vous aviez demandé n'a pas abouti/);
  // Both waits that were left gave undefined at once; only the fulfilled one reached `late`, while
  // the failure was told as a message.
  expect([awaited, late]).toEqual([[undefined, undefined], ['PDF']]);

  fireEvent.click(screen.getByText('Imprimer'));
  await screen.findByText('Un instant…');
  works[2]!.end('Word');
  await expect.poll(() => awaited.at(-1)).toBe('Word');
});
