/*
 * Checks two things about announcements: which links count as pages of the product's site, and how
 * raw announcements become notices with a key, a title and an action. The host is taken from the
 * configured address, so the cases follow it if it changes.
 */
import { expect, test } from 'vitest';
import { siteAddress } from '../../core/siteAddress';
import { buildAnnouncementNotices } from './announcements';
import { isProductSiteLink } from './productSite';

const host = siteAddress.replace('https://', '');
// The limit is 300 characters after trimming, with 301 the first refused. Other cases change one
// piece each: scheme, host, port, user or a forbidden character.
test.each([
  [`https://${host}`, true],
  [` https://www.${host}/aide?page=2#notes `, true],
  [`https://${host}/`.padEnd(300, 'a'), true],
  [`https://${host}/`.padEnd(301, 'a'), false],
  ['', false],
  [`http://${host}/aide`, false],
  [`https://${host}.autre.example/aide`, false],
  [`https://${host.replace('.', 'x')}/aide`, false],
  [`https://${host}:8443/`, false],
  [`https://moi@${host}/`, false],
  [`https://${host}/une page`, false],
  [`https://${host}/a\njavascript:1`, false],
])('the link %s', (link, accepted) => expect(isProductSiteLink(link)).toBe(accepted));

test('announcements without identifier or title are left out', () => {
  // Identifiers may be numbers or texts; a title of spaces counts as none.
  const notices = buildAnnouncementNotices([
    { id: 7, titre: '  Nouveau', texte: 'Bonjour', lien: `${siteAddress}/nouveau` },
    { id: '8', titre: 'Ailleurs', lien: 'https://ailleurs.example/' },
    { id: '9', titre: '  ' },
    { titre: 'Sans identifiant' },
  ]);
  // Two notices remain of four. The second keeps its place though its link leads elsewhere: it
  // just loses the action.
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
