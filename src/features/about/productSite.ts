import { siteAddress } from '../../core/siteAddress';

/** As it is shown and opened. */
export const productSite = `${siteAddress}/`;

const domain = new URL(siteAddress).hostname.replace(/^www\./, '').replaceAll('.', () => String.raw`\.`);
const pageOfSite = new RegExp(String.raw`^https://(www\.)?${domain}(/[A-Za-z0-9\-._~/?#=&%+:@!,;*()]*)?$`);

/** Whether a link that came from outside leads to a page of the product's own site. */
export function isProductSiteLink(link: string): boolean {
  const trimmed = link.trim();
  return trimmed.length <= 300 && pageOfSite.test(trimmed);
}
