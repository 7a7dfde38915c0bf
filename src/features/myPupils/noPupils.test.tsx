/*
 * Starts from a class without pupils and checks where four screens lead, then that each shows a
 * pupil added since. A second test covers the register on a day without class.
 */
import { expect, test } from 'vitest';
import { addFirstPupil, openWithClass } from '../../../testing/openWithClass';
import { routes } from '../../routes';
import { activeClass } from '../schools';

test.each(['marksEntry', 'myPupils', 'attendanceRegister', 'monthlyResults'] as const)(
  'without pupils %s leads to the list of the class, and shows whom it has since',
  async (name) => {
    const opened = await openWithClass({ pupils: 0 });
    const { app, phone, screen } = opened;
    phone.offline = name !== 'monthlyResults'; // which need marks that never came to this phone
    // The four routes are typed apart; the cast lets one call open any of them with a class.
    const destination = routes[name] as typeof routes.myPupils;
    void app.navigator.open(destination, { schoolClass: app.service(activeClass).activeClassNotifier.value! });
    await addFirstPupil(opened);
    // One route left means that the detour for adding pupils has closed again.
    await expect.poll(() => app.navigator.routes.value).toHaveLength(1);
    await screen.findByText('YAO Koffi');
  },
);

test('where a day has no call, the register says why before it asks for pupils, who would not be there on return', async () => {
  const { app, phone, screen, tap } = await openWithClass({ pupils: 0 });
  phone.clock.today = () => '2026-10-04'; // a Sunday
  void app.navigator.open(routes.attendanceRegister);
  await screen.findByText('Pas de classe le dimanche.');
  // The reason stands alone: no offer to add pupils yet.
  expect(screen.queryByText('Ajouter des élèves')).toBeNull();
  await tap(/^Élèves : entrées/);
  await screen.findByText('Ajouter des élèves');
  phone.back();
  await expect.poll(() => screen.queryByText('Ajouter des élèves')).toBeNull();
  // Moving on to a day with class brings the offer back.
  await tap('Jour de classe suivant');
  await screen.findByText('Ajouter des élèves');
});
