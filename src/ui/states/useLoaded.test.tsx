/*
 * Tests `useLoaded` through a small screen, with a backend that answers only when the test says so
 * and a phone whose clock and network the test moves. `open` builds both; each test then settles
 * requests by their number, in any order, and looks at what the screen shows. Time passes only
 * through `phone.clock.advance`, so the waits of the hook cost no real time.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { NoConnectionError, RuleError } from '../../core/errors';
import { LoadingOrErrorPanel } from './LoadingOrErrorPanel';
import { useLoaded } from './useLoaded';

/** A backend whose answers are given by the test, and a screen that reads it. */
function open(reading: Parameters<typeof useLoaded<string>>[1], kept = 'du téléphone') {
  // One entry for each call of `load`, in order: `asked[1]` is the second request, and its
  // presence proves that the hook asked again.
  const asked: { resolve: (value: string) => void; reject: (reason: Error) => void }[] = [];
  const load = () => new Promise<string>((resolve, reject) => asked.push({ resolve, reject }));
  const Screen = ({ subject }: { subject?: string }) => {
    // `reading` is spread last, so a test's own `kept` replaces the default one, which holds
    // nothing when `kept` is falsy.
    const { value, failure, fromPhone, retry } = useLoaded(load, {
      kept: () => kept || undefined,
      subject,
      ...reading,
    });
    return (
      <>
        {value ? `${value}${fromPhone ? ' (hors ligne)' : ''}` : <LoadingOrErrorPanel message={failure} />}
        <button type="button" onClick={() => void retry()}>
          Encore
        </button>
      </>
    );
  };
  const { screen, phone, show } = showInApplication(<Screen />);
  const again = () => fireEvent.click(screen.getByText('Encore'));
  return { asked, screen, phone, again, show: (subject: string) => show(<Screen subject={subject} />) };
}

test('what the phone holds is there at once; the answer takes its place, a silence does not', async () => {
  const { asked, screen, phone, again } = open({});
  screen.getByText('du téléphone');
  // A lost connection keeps the phone's value and sets `fromPhone`, hence the suffix.
  asked[0]!.reject(new NoConnectionError());
  await screen.findByText('du téléphone (hors ligne)');
  phone.offline = true;
  phone.offline = false; // it asks by itself
  expect(asked).toHaveLength(2);
  asked[1]!.resolve('du serveur');
  await screen.findByText('du serveur');
  again();
  screen.getByText('du serveur');
  // The screen shows `failure` only where it has no value, so this text comes from the timed
  // message that a failed `retry` gives.
  asked[2]!.reject(new RuleError('Occupé.'));
  await screen.findByText('Occupé.');
});

// With `copied` the refusal removes the value and the panel gives the reason. Without it the value
// stays, and the anchored pattern also proves that it isn't marked as offline, since a refusal is
// no silence.
test.each([
  [true, /^Accès retiré\.$/],
  [false, /^du téléphone$/],
])('a refusal ends what only copies an answer (%s), not what was made on the phone', async (copied, shown) => {
  const { asked, screen } = open({ copied });
  asked[0]!.reject(new RuleError('Accès retiré.'));
  await waitFor(() => expect(asked).toHaveLength(1));
  await screen.findByText(shown);
});

test('a silent network is asked again after a while, and whoever waits for long is told', async () => {
  const { asked, screen, phone } = open({}, '');
  screen.getByText('Chargement…');
  // The 5000 after which `useLongWait` turns true.
  await phone.clock.advance(5000);
  await screen.findByText(/rien n'est perdu/);
  asked[0]!.reject(new NoConnectionError());
  await screen.findByRole('alert');
  // Only a silent failure starts the repeated asking, every 30 seconds; the network never changed
  // here, so nothing else would ask.
  await phone.clock.advance(30_000);
  asked[1]!.resolve('enfin');
  expect(await screen.findByText('enfin')).toBeTruthy();
});

test('what takes long to compute on the phone is computed once as the screen opens', async () => {
  let computed = 0;
  // The promise made for the first state is used again by the first `ask`. A second call of `kept`
  // would show "calcul 2".
  const { screen } = open({ kept: () => Promise.resolve(`calcul ${++computed}`) });
  await screen.findByText('calcul 1');
  expect(computed).toBe(1);
});

test('a copy that looks different waits for an answer once, not on each screen of a silent network', async () => {
  const { asked, screen, phone, show } = open({ kept: (late) => (late ? 'copie' : undefined), copied: true });
  screen.getByText('Chargement…');
  // After 400 without an answer `kept` is called with `late`, and the navigator remembers that
  // answers come late.
  await phone.clock.advance(400);
  await screen.findByText('copie');
  show('CM2');
  await screen.findByText('copie'); // no time has passed
  // This answer comes in time and clears that memory, so the next subject shows the loading text
  // again instead of its copy.
  asked[1]!.resolve('CM2');
  await screen.findByText('CM2');
  show('CM1');
  expect(screen.getByText('Chargement…')).toBeTruthy();
});

test('an answer for what is no longer asked is dropped', async () => {
  const { asked, screen, show } = open({}, '');
  // The new subject makes the hook ask again and disowns the first request, whose answer comes
  // last below.
  show('CM2');
  await waitFor(() => expect(asked).toHaveLength(2));
  asked[1]!.resolve('CM2');
  await screen.findByText('CM2');
  asked[0]!.resolve('CM1');
  await Promise.resolve();
  screen.getByText('CM2');
});

test('what can only be loaded later is asked for then', async () => {
  // The hook watches whether there is a `load`, not which one, so a new function at each render
  // doesn't ask again.
  const Screen = ({ load }: { load?: () => Promise<string> }) => <>{useLoaded(load).value ?? 'rien'}</>;
  const { screen, show } = showInApplication(<Screen />);
  screen.getByText('rien');
  show(<Screen load={() => Promise.resolve('le guide')} />);
  expect(await screen.findByText('le guide')).toBeTruthy();
});
