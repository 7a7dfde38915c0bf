/*
 * Checks the choice of the daily tutorial as a pure function, the reading of zones, and the
 * service with its stored preferences. The first two work on small catalogues built here; the
 * service tests load the real one through `startServices`, so they depend on its ids, its order
 * and its number of primary tutorials. Hiding and resuming the phone stands for the teacher's
 * return, which is when the service chooses again.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { activeClass } from '../schools';
import { readCatalogue } from './catalogue';
import { tutorialOfTheDay } from './tutorialOfTheDay';
import { tutorials } from './tutorials';

/**
 * The three texts without which `readCatalogue` would drop the step.
 */
const step = { capture: 'c', titre: 't', texte: 'x' };
/**
 * Read through `readCatalogue` to get its defaults: 'c' ends up with an empty list of screens and
 * so stays new whatever is opened.
 */
const three = readCatalogue({
  tutoriels: [
    { id: 'a', groupe: 'g', titre: 'A', ecrans: ['EcranA'], etapes: [step] },
    { id: 'b', groupe: 'g', titre: 'B', ecrans: ['EcranB', 'EcranC'], etapes: [step] },
    { id: 'c', groupe: 'g', titre: 'C', etapes: [step] },
  ],
}).tutorials;

// In the second row 'EcranA' rules out a and 'EcranC' alone rules out b, which leaves c. In the
// third, c was seen and no other is new, so the choice falls back to the first unseen one, a.
test.for<[what: string, seen: string[], opened: string[], stored: string | undefined, chosen: string | undefined]>([
  ['the first', [], [], undefined, 'a'],
  ['what the teacher does not use yet', [], ['EcranA', 'EcranC'], undefined, 'c'],
  ['one that was not seen, where all screens are known', ['c'], ['EcranA', 'EcranB'], undefined, 'a'],
  ['the choice of this day stays', [], [], '2026-10-05|b', 'b'],
  ['not once its screen is used', [], ['EcranB'], '2026-10-05|b', 'a'],
  ['not once it was seen', ['b'], [], '2026-10-05|b', 'a'],
  ['nor on another day', [], [], '2026-10-04|b', 'a'],
  ['nor when it is gone', [], [], '2026-10-05|z', 'a'],
  ['nothing once all were seen', ['a', 'b', 'c'], [], '2026-10-05|b', undefined],
])('the tutorial of the day: %s', ([, seen, opened, stored, chosen]) => {
  const known = { tutorials: three, seen: new Set(seen), openedScreens: new Set(opened) };
  expect(tutorialOfTheDay(known, stored, '2026-10-05')?.id).toBe(chosen);
});

test('a zone is four numbers; a tutorial without steps is left out', () => {
  // Only the first is a zone: the others have three numbers, a text among them, or nothing at all.
  const zones = [[0.1, 0.2, 0.3, 0.4], [0.1, 0.2, 0.3], ['0.1', 0.2, 0.3, 0.4], undefined];
  const { tutorials: read } = readCatalogue({
    tutoriels: [
      { id: 'a', groupe: 'g', titre: 'A', etapes: zones.map((zone) => ({ ...step, zone })) },
      { id: 'b', groupe: 'g', titre: 'B', etapes: [] },
    ],
  });
  expect(read.map(({ id }) => id)).toEqual(['a']);
  const [first, ...others] = read[0]!.etapes.map(({ zone }) => zone);
  // Width and height become edges: 0.1 + 0.3 and 0.2 + 0.4. The second sum is not exactly 0.6 in
  // floating point, hence `closeTo`.
  expect(first).toEqual({ left: 0.1, top: 0.2, right: 0.4, bottom: expect.closeTo(0.6) });
  // A bad zone costs only the zone; its step stays.
  expect(others).toEqual([undefined, undefined, undefined]);
});

test('screens that the teacher opens and tutorials that were seen are kept; the next return proposes another', async () => {
  const { app, phone, kept } = startServices(testBackend());
  const service = app.service(tutorials);
  await service.ensureLoaded();
  const today = () => service.state.value?.tutorialOfTheDay?.id;
  expect(today()).toBe('creer_sa_classe');
  // The service must be loaded by now, since it notes opened screens only while it has a state.
  void app.navigator.open(routes.search);
  void app.navigator.open(routes.timetable);
  await service.markTutorialSeen('creer_sa_classe');
  // Marking alone keeps the proposal; only the return below replaces it.
  expect(today()).toBe('creer_sa_classe');
  phone.hide();
  phone.resume();
  expect(today()).toBe('ajouter_des_eleves');
  // A second application on the same `kept` storage shows that all this is read back from the
  // preferences.
  const restarted = startServices(testBackend(), kept).app.service(tutorials);
  await restarted.ensureLoaded();
  expect(restarted.state.value).toMatchObject({
    seen: new Set(['creer_sa_classe']),
    openedScreens: new Set(['EmploiDuTempsScreen', 'RechercheScreen']),
    tutorialOfTheDay: { id: 'ajouter_des_eleves' },
  });
});

test('a teacher of the kindergarten is never proposed marks, tests or dictations', async () => {
  const { app, phone } = startServices(testBackend());
  const place = { schoolId: 'S', classId: 'C', name: 'GS', schoolName: '', schoolYear: '2026-2027' };
  // Set before loading, because the level is read at the moment of choosing.
  await app.service(activeClass).setActiveClass({ ...place, level: 'GS' });
  const service = app.service(tutorials);
  await service.ensureLoaded();
  const proposed: string[] = [];
  // Each round marks the proposal as seen and then returns to the application to get the next,
  // until none is left. Without the marking it would not end.
  for (let next; (next = service.state.value?.tutorialOfTheDay); phone.hide(), phone.resume()) {
    proposed.push(next.id);
    await service.markTutorialSeen(next.id);
  }
  const { tutorials: all } = service.state.value!;
  // What was never proposed must be exactly five tutorials, all of them for primary classes.
  expect(all.filter(({ id }) => !proposed.includes(id)).map(({ onlyPrimary }) => onlyPrimary)).toEqual(
    Array(5).fill(true),
  );
});
