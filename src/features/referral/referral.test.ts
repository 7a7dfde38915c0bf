/*
 * Checks how codes are recognised, then follows one stored invitation through arrival, a competing
 * link, expiry and replacement. The second test is a single sequence on a simulated phone and
 * clock, so its steps depend on their order.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { extractReferralCode, referralLinks } from '.';

test('a code is found in links and texts, and only where it can be one', () => {
  // Input on the left, expected code on the right. `1K4M-XY2P` has the right shape but 1 is not
  // among the allowed characters; `7K4MXY2PZ` fails on its ninth character.
  const texts = {
    'https://marelune.example/inscription?ref=7K4MXY2P': '7K4M-XY2P',
    'https://marelune.example/?a=1&CODE=7K4M-XY2P&b=2': '7K4M-XY2P',
    'https%3A%2F%2Fmarelune.example%2F%3Fref%3D7K4MXY2P': '7K4M-XY2P',
    'Installe-la avec mon code 7K4M-XY2P, tu gagnes 100 %.': '7K4M-XY2P',
    ' 7K4MXY2P ': '7K4M-XY2P',
    '7k4m-xy2p': undefined,
    '1K4M-XY2P': undefined,
    '?ref=7K4MXY2PZ': undefined,
    '': undefined,
  };
  expect(Object.keys(texts).map(extractReferralCode)).toEqual(Object.values(texts));
});

test('the first invitation counts for thirty days; what came with the installation is asked for once', async () => {
  const { phone, app } = startServices({ fetch: () => Response.error() });
  const service = app.service(referralLinks);
  // With both parameters present, `ref` wins over `code`.
  phone.launchAddress = 'https://marelune.example/?code=2222-2222&ref=7K4MXY2P';
  await service.listenReferralLinks();
  expect(service.loadPendingReferralLink()?.code).toBe('7K4M-XY2P');
  expect(phone.preferences.getFlag('parrainage_apk_lu_v1')).toBe(true);

  phone.openAddress('https://marelune.example/?REF=AAAA-BBBB');
  expect(service.loadPendingReferralLink()?.code).toBe('7K4M-XY2P');
  // 31 days is just past the 30 for which a link counts, which frees the place for a new one.
  await phone.clock.advance(31 * 24 * 3_600_000);
  expect(service.loadPendingReferralLink()).toBeUndefined();
  // It parses as a URL but carries no parameters, so nothing is stored and the next link can still
  // be the first.
  phone.openAddress('javascript:alert(1)');
  phone.openAddress('https://marelune.example/?ref=AAAA-BBBB');
  expect(service.loadPendingReferralLink()?.code).toBe('AAAA-BBBB');
  // Noted without its dash, the code still matches the stored `AAAA-BBBB`, because it is
  // normalised before the comparison.
  await service.noteOwnCode('AAAABBBB'); // a sponsor who tried the own link
  expect(service.loadPendingReferralLink()).toBeUndefined();
});
