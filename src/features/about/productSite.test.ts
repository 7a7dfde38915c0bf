/*
 * Runs `isProductSiteLink` over links to the product's own site and over lookalikes that must be
 * refused.
 */
import { expect, test } from 'vitest';
import { siteAddress } from '../../core/siteAddress';
import { isProductSiteLink } from './productSite';

/**
 * The bare host lets the cases put another scheme, port or user around it.
 */
const host = siteAddress.replace('https://', '');
// `replace('.', 'x')` shows that the dot of the domain is matched as a dot, not as any character.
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
