import { fireEvent, waitFor } from '@testing-library/react';
import { School } from 'lucide';
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { FormDialogFrame } from './FormDialogFrame';
import { askText } from './TextInputDialog';

test.each([
  ['  Absent trop souvent ', 'Absent trop souvent'],
  ['   ', undefined],
])('the text "%s" is answered without the blanks around it', async (typed, expected) => {
  const { screen, navigator } = showInApplication(null);
  const answer = askText(navigator, { title: 'Motif', label: 'Motif (obligatoire)', confirm: 'Envoyer' });
  fireEvent.change(await screen.findByLabelText('Motif (obligatoire)'), { target: { value: typed } });
  fireEvent.click(screen.getByText('Envoyer'));
  expect(await answer).toBe(expected);
});

test('the focus goes back to what asked, though a field took it at once', async () => {
  const { screen, navigator } = showInApplication(<button type="button">Renommer</button>);
  const button = screen.getByRole('button', { name: 'Renommer' });
  button.focus();
  void askText(navigator, { title: 'Nom', label: 'Nouveau nom', confirm: 'Valider' });
  const field = await screen.findByLabelText('Nouveau nom');
  await waitFor(() => expect(document.activeElement).toBe(field));
  await navigator.back();
  await waitFor(() => expect(document.activeElement).toBe(button));
});

test('nothing is added before it can be, and « Fermer » answers no', async () => {
  const { screen, navigator } = showInApplication(null);
  const answer = navigator.show(
    <FormDialogFrame icon={School} title="Ajouter une école" subtitle="Renseignez votre établissement." canAdd={false}>
      {null}
    </FormDialogFrame>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Ajouter' }));
  fireEvent.click(screen.getByRole('button', { name: 'Fermer' }));
  expect(await answer).toBe(false);
});
