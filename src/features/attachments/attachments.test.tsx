import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { keepDirection } from '../../../testing/sampleDirection';
import { keepSchool, sampleSchool } from '../../../testing/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';

type Backend = ReturnType<typeof testBackend>;

/** A phone of its own, and the account that it opened. */
async function phoneOf(backend: Backend) {
  const application = await startApplication(backend);
  const { app, screen } = application;
  const device = await app.identity.loadDeviceIdentity();
  const account = await waitFor(() => backend.data.devices.get(device!.identity)!.account);
  const tap = async (name: string | RegExp) =>
    fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
  const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
  const openSpace = async () => {
    await routes.directorSpace.load();
    void app.navigator.open(routes.directorSpace);
  };
  return { ...application, account, tap, type, openSpace };
}

test('a teacher attaches a class with the code and an agreement; the director confirms it', async () => {
  const backend = testBackend();
  const teacher = await phoneOf(backend);
  const director = await phoneOf(backend);
  keepSchool(backend.data, teacher.account, sampleSchool({ classes: { CM1: 6 } }));
  const school = keepDirection(backend.data, director.account, { code: 'ABCD-EFGH-JK' });

  await Promise.all([routes.attachClass.load(), teacher.openSpace()]);
  await teacher.tap('Rattacher une classe');
  await teacher.screen.findByText('Jamais partagé :');
  const send = () => teacher.screen.getByRole('button', { name: 'Envoyer la demande' });
  teacher.type("Code de l'établissement", '   ');
  teacher.type('Nom montré à la direction', ' KONAN Yao ');
  fireEvent.click(teacher.screen.getByRole('checkbox'));
  expect(send()).toHaveProperty('disabled', true);
  teacher.type("Code de l'établissement", ' abcd efgh jl ');
  await teacher.tap('Envoyer la demande');
  await teacher.screen.findByText(/^Ce code n'existe pas/);
  teacher.type("Code de l'établissement", ' abcd efgh jk ');
  await teacher.tap('Envoyer la demande');
  await teacher.screen.findByText(/^CM1 A · .* — En attente de confirmation$/);

  await director.openSpace();
  fireEvent.click(await director.screen.findByRole('tab', { name: 'Enseignants' }));
  await director.screen.findByText(/^KONAN Yao — demande du/);
  await director.tap('Confirmer');
  await director.screen.findByText('Enseignants rattachés (1)');
  await director.screen.findByText('Demandes de rattachement (0)');

  fireEvent.click(teacher.screen.getByTitle('Actualiser'));
  await teacher.screen.findByText(/— Rattachée$/);
  await teacher.tap('Retirer mon accord de partage');
  await teacher.screen.findByText(/partage nominatif retiré/);
  await teacher.tap('Quitter (départ, mutation)');
  await teacher.tap('Oui');
  await teacher.screen.findByText(/— Quittée$/);
  expect(backend.data.attachments.where((one) => one.etablissement_id === school.id)).toMatchObject([
    { statut: 'TERMINE', nom_enseignant: 'KONAN Yao' },
  ]);
});
