const setting = (name: string, otherwise: string) =>
  (import.meta.env[`VITE_${name}`] as string | undefined) ?? otherwise;

/** Who stands behind the application. The settings `VITE_…` of a build name the real ones. */
export const publisher = {
  author: setting('AUTHOR', "L'équipe Marelune"),
  name: setting('PUBLISHER', 'Marelune'),
  postalAddress: setting('PUBLISHER_ADDRESS', "Abidjan, Côte d'Ivoire"),
  /** Where teachers write for help. */
  email: setting('SUPPORT_EMAIL', 'assistance@marelune.example'),
};
