/*
 * Runs the navigator in a simulated application and checks which routes stay open, what their
 * promises answer and how high the phone's history stands.
 */
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { settle } from '../../platform/simulated/simulatedClock';
import { destination, useLeaveGuard } from '../navigator';

const lessons = destination<{ week: number }, string>(async () => ({ default: ({ week }) => <p>Semaine {week}</p> }));
const sheet = destination(async () => ({ default: () => <p>Fiche</p> }));

test('what lies above a page is closed at once, each with its answer; a page that is not open stays to be opened', async () => {
  const { navigator, phone, screen } = showInApplication(<p>Accueil</p>);
  // Nothing is open yet, so `backTo` answers false and opens nothing itself.
  expect(await navigator.backTo(lessons)).toBe(false);
  const first = navigator.open(lessons, { week: 1 });
  const second = navigator.open(lessons, { week: 2 });
  const above = [navigator.open(sheet), navigator.show('Question ?')];
  await screen.findByText('Fiche');
  // Two lessons, the sheet and the question make four entries.
  expect(phone.history.height()).toBe(4);

  // The lesson opened last is the one returned to, so week 2 stays and two entries remain.
  expect(await navigator.backTo(lessons)).toBe(true);
  expect(await Promise.all(above)).toEqual([undefined, undefined]);
  await screen.findByText('Semaine 2');
  expect(phone.history.height()).toBe(2);

  expect(await navigator.backTo('home')).toBe(true);
  expect(await Promise.all([first, second])).toEqual([undefined, undefined]);
  expect(phone.history.height()).toBe(0);
});

test('a page closed while it is on its way does not come back', async () => {
  const { navigator, phone, screen } = showInApplication(<p>Accueil</p>);
  let arrive = () => {};
  const late = new Promise<{ default: () => string }>((resolve) => {
    arrive = () => resolve({ default: () => 'Trop tard' });
  });
  const slow = destination(() => late);
  const closed = navigator.open(slow);
  await screen.findByRole('progressbar');
  phone.back();
  await closed;
  // The code arrives after its route has gone; the change finds no route with that id and has no
  // effect.
  arrive();
  await late;
  await settle();
  expect(screen.queryByText('Trop tard')).toBeNull();
  expect(navigator.routes.value).toEqual([]);
});

test('a page that closes below what is being typed waits for it', async () => {
  const { navigator, screen } = showInApplication(<p>Accueil</p>);
  const answer = navigator.open(lessons, { week: 1 });
  const [page] = navigator.routes.value;
  const Typed = () => {
    useLeaveGuard(true, stay);
    return 'Un texte';
  };
  void navigator.show(<Typed />);
  await screen.findByText('Un texte');
  // The guarded overlay above holds this back: the answer is stored and both routes stay.
  navigator.close(page!.id, 'fini');
  expect(navigator.routes.value).toHaveLength(2);
  // Closing the overlay by its own id asks no guard, although `stay` would refuse. The page
  // waiting below then closes with its stored answer.
  navigator.close(navigator.routes.value[1]!.id);
  expect(await answer).toBe('fini');
});
const stay = () => false;
