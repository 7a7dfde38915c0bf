/*
 * Checks which backend items become notices and which of their links survive.
 */
import { expect, test } from 'vitest';
import { siteAddress } from '../../core/siteAddress';
import { buildAnnouncementNotices } from './announcements';

test('announcements without identifier or title are left out', () => {
  // Item 7 has a number as its identifier and still gets a text key. Item 8 keeps its notice but
  // loses its foreign link, and a title of spaces counts as none.
  const notices = buildAnnouncementNotices([
    { id: 7, titre: '  Nouveau', texte: 'Bonjour', lien: `${siteAddress}/nouveau` },
    { id: '8', titre: 'Ailleurs', lien: 'https://ailleurs.example/' },
    { id: '9', titre: '  ' },
    { titre: 'Sans identifiant' },
  ]);
  expect(notices).toMatchObject([
    {
      key: 'annonce:7',
      title: '  Nouveau',
      actionLabel: 'Ouvrir le lien',
      actionData: { lien: `${siteAddress}/nouveau` },
    },
    { key: 'annonce:8', text: '', action: 'aucune', actionData: {} },
  ]);
});
