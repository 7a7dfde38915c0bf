/*
 * Follows the keyboard focus through a small list screen opened in the application: onto the
 * heading on arrival, to a neighbour when a line is deleted, and back after a question. Focus may
 * move some time after the screen has changed, so the checks wait for it. The deletions run
 * middle, last, only, each starting from the list the one before has left.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { confirm } from '../ConfirmDialog';
import { destination, useRoute } from '../navigator';
import { TextButton } from '../TextButton';

function Pupils() {
  const { navigator } = useRoute();
  const [names, setNames] = useState(['Awa', 'Bakary', 'Chloé']);
  const remove = async (name: string) => {
    // The names are taken from `now`, not from the render that was tapped: the list may have
    // changed while the question stood open.
    if (await confirm(navigator, { title: 'Supprimer ?' })) setNames((now) => now.filter((one) => one !== name));
  };
  return (
    <main>
      <button type="button">Retour</button>
      <h1>Mes élèves</h1>
      <ul>
        {names.map((name) => (
          <li key={name}>
            <TextButton label={name} onTap={() => remove(name)} />
          </li>
        ))}
      </ul>
      {names.length === 0 && <p>Aucun élève.</p>}
    </main>
  );
}

test('a screen opens on its heading, also one whose code was awaited; what was deleted hands the focus on', async () => {
  const { navigator, screen } = showInApplication(<p>Accueil</p>);
  void navigator.open(destination(async () => ({ default: Pupils })));
  const isFocused = (element: HTMLElement) => waitFor(() => expect(document.activeElement).toBe(element));
  const heading = await screen.findByRole('heading', { name: 'Mes élèves' });
  await isFocused(heading);

  const remove = async (name: string) => {
    const button = screen.getByRole('button', { name });
    // `fireEvent.click` moves no focus by itself, unlike a real press, so the button has to get it
    // first.
    button.focus();
    fireEvent.click(button);
    fireEvent.click(await screen.findByRole('button', { name: 'Oui' }));
    await waitFor(() => expect(screen.queryByRole('button', { name })).toBeNull());
  };
  await remove('Bakary');
  await isFocused(screen.getByRole('button', { name: 'Chloé' }));
  await remove('Chloé');
  await isFocused(screen.getByRole('button', { name: 'Awa' }));
  // With the last line gone the list holds nothing to focus and `Aucun élève.` is plain text, so
  // the heading is the place left.
  await remove('Awa');
  await isFocused(heading);
});

test('where nothing had the focus, a question gives it back to no button: the next Enter would press it', async () => {
  const { navigator, screen } = showInApplication(<p>Accueil</p>);
  void navigator.open(destination(async () => ({ default: Pupils })));
  const heading = await screen.findByRole('heading', { name: 'Mes élèves' });
  await waitFor(() => expect(document.activeElement).toBe(heading));
  heading.blur();
  void confirm(navigator, { title: 'Supprimer ?' });
  fireEvent.click(await screen.findByRole('button', { name: 'Oui' }));
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Oui' })).toBeNull());
  // Waits only until the focus is somewhere, then checks where: waiting for the heading itself
  // would also pass if a button had held the focus before it.
  await waitFor(() => expect(document.activeElement).not.toBe(document.body));
  expect(document.activeElement).toBe(heading);
});
