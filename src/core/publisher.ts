import { buildSetting } from './buildSetting';

/** Who stands behind the application. The settings `VITE_…` of a build name the real ones. */
export const publisher = {
  author: buildSetting('AUTHOR', "L'équipe Marelune"),
  name: buildSetting('PUBLISHER', 'Marelune'),
  postalAddress: buildSetting('PUBLISHER_ADDRESS', "Abidjan, Côte d'Ivoire"),
  /** Where teachers write for help. */
  email: buildSetting('SUPPORT_EMAIL', 'assistance@marelune.example'),
};
