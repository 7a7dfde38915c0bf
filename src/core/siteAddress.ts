/** The product's public web site, without a slash at its end. The setting `VITE_SITE_ADDRESS` of a build names the real one. */
export const siteAddress: string =
  (import.meta.env['VITE_SITE_ADDRESS'] as string | undefined) ?? 'https://marelune.example';
