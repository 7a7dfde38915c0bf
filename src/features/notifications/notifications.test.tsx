/*
 * Drives the notifications screen as a teacher would, from a backend filled with numbered
 * messages. One test covers selecting, deleting and undoing; the other covers opening a message,
 * its link and deleting from the detail. Both compare the rows by their text and order, so a
 * notice that came back elsewhere or changed would be noticed.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { siteAddress } from '../../core/siteAddress';
import { routes } from '../../routes';

/** « Notifications » with as many messages of the team, the first of which has a link. */
async function openNotifications(count: number) {
  const backend = testBackend();
  const { announcements } = backend.data;
  // Only message 1 has a link, and it is on the product's site, as any other would get no button.
  backend.data.transaction(() => {
    for (let id = 1; id <= count; id++)
      announcements.set(`${id}`, {
        id: `${id}`,
        titre: `Message ${id}`,
        texte: `Texte ${id}`,
        lien: id === 1 ? `${siteAddress}/guide` : null,
      });
  });
  const { app, phone, screen, tap } = await startApplication(backend);
  void app.navigator.open(routes.notifications);
  const titles = () => screen.queryAllByTestId(/^notification_annonce/).map((row) => row.textContent);
  // Without messages there is no row to wait for.
  if (count > 0) await screen.findByText('Message 1');
  return { phone, screen, tap, titles };
}

test('selected notifications are deleted together, and come back as they were', async () => {
  const { phone, screen, tap, titles } = await openNotifications(3);
  const before = titles();
  // A long press arrives as a context menu event; it starts the selection with that row already in
  // it.
  fireEvent.contextMenu(screen.getByTestId('notification_annonce:2'));
  await screen.findByText('1 sélectionnée');
  await tap('Tout sélectionner');
  await tap('Supprimer (3)');
  await screen.findByText(/^Aucune notification/);
  await tap('Annuler');
  await expect.poll(titles).toEqual(before);

  await tap('Sélectionner');
  // Nothing is selected yet. The button tells so by a data attribute, so the test reads that.
  expect(screen.getByTestId<HTMLButtonElement>('notifications_supprimer').dataset['unavailable']).toBe('true');
  phone.back(); // leaves the selection, not the screen
  await tap('Tout marquer comme lu');
  await screen.findByText('Tout est lu');
});

test('a notification that was opened is read; its link leads outside, and it can be deleted there', async () => {
  const { phone, screen, tap, titles } = await openNotifications(2);
  await tap(/^Message 1/);
  await tap('Ouvrir le lien');
  expect(phone.openedLinks).toEqual([`${siteAddress}/guide`]);
  // From here on the phone opens no link, which leads to the message of failure instead of a
  // second entry in `openedLinks`.
  phone.opens = false;
  await tap('Ouvrir le lien');
  await screen.findByText("Impossible d'ouvrir le lien.");
  await phone.clock.advance(4000);
  phone.back();
  await screen.findByText('1 non lue');
  // Message 1 was read by being opened, so it went below the unread message 2.
  expect(titles()[0]).toContain('Message 2');
  await tap(/^Message 2/);
  await screen.findByText('Texte 2');
  fireEvent.click(screen.getByTestId('notification_supprimer'));
  await screen.findByText('Notification supprimée');
  // Deleting from the detail leaves only message 1 in the list.
  await expect.poll(titles).toHaveLength(1);
});
