import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';

test('a verb is found and its tenses copied, with the auxiliary that was chosen', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  await phone.preferences.setList('conjugueur_recents', ['verbe disparu', 'finir']);
  void app.navigator.open(routes.conjugation);
  const field = await screen.findByTestId<HTMLInputElement>('recherche_verbe');
  const tap = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
  screen.getByText('Verbe du jour');
  expect(screen.queryByText('verbe disparu')).toBeNull();

  tap(/^2e groupe/);
  screen.getByText(/^Verbes du 2e groupe \(\d+\)$/);
  fireEvent.click(screen.getAllByRole('button', { name: 'Retour' }).at(-1)!);
  screen.getByText('Verbe du jour');

  fireEvent.change(field, { target: { value: ' Descen' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(field.value).toBe('descendre');
  expect(phone.preferences.getList('conjugueur_recents')![0]).toBe('descendre');
  screen.getByText('Verbe du 3e groupe • Auxiliaire être ou avoir');
  const copyPast = async () => {
    const card = screen.getByRole('button', { name: 'Passé composé' }).closest('section')!;
    fireEvent.click([...card.querySelectorAll('button')].find(({ textContent }) => textContent === 'Copier')!);
    await screen.findByText('Passé composé copié.');
    return phone.copied.at(-1)!.split('\n').slice(0, 2);
  };
  expect(await copyPast()).toEqual(['descendre — Indicatif, Passé composé', 'je suis descendu(e)']);
  fireEvent.click(screen.getByRole('radio', { name: 'avoir' }));
  expect(await copyPast()).toEqual(['descendre — Indicatif, Passé composé', "j'ai descendu"]);

  fireEvent.change(field, { target: { value: '' } });
  await screen.findByText('Verbe du jour');
});
