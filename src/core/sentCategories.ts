/**
 * The documents that teachers send to their direction, in the order in which a director looks for them: the key that is
 * sent, and the kind as it is shown.
 */
export const sentCategories = {
  liste_classe: 'Listes de classe',
  resultats_composition: 'Résultats de composition',
  composition_mensuelle: 'Compositions mensuelles',
  statistiques: 'Statistiques',
  synthese_annuelle: 'Synthèses annuelles',
  journal_classe: 'Journaux de classe',
  repartition: 'Répartitions mensuelles',
  tableau_recap: 'Tableaux récapitulatifs',
  groupes_eps: "Groupes d'EPS",
  distribution_kits: 'Distribution des kits',
  manuels_pnapas: 'Manuels PNAPAS',
} as const;
export type SentCategory = keyof typeof sentCategories;
export const sentCategoryKeys = Object.keys(sentCategories) as readonly SentCategory[];

/** What else they send: texts that the direction puts together, not files. */
export const sendingTypes = ['FICHE_PERSONNEL', 'BUREAU'] as const;
export type SendingType = (typeof sendingTypes)[number];
