/*
 * Finds the French title for a kept document. The director's folder wins over all else, then the
 * start of the file name, then the folder, and `Document` is what remains.
 */
import { valueAt } from '../core/valueAt';

/**
 * Compared with the lowercased name, so these must stay in lower case; the first match wins.
 */
const byName = [
  ['repartition', 'Répartition mensuelle'],
  ['tableau_recapitulatif', 'Tableau récapitulatif'],
  ['liste', 'Liste de classe'],
  ['groupes_eps', "Groupes d'EPS"],
  ['distribution_kits', 'Distribution des kits'],
  ['manuels_pnapas', 'Manuels PNAPAS'],
  ['journal', 'Journal de classe'],
  ['compo_mensuelle', 'Composition mensuelle'],
  ['synthese_annuelle', 'Synthèse annuelle'],
  ['resultats', 'Résultats de composition'],
  ['registre', "Registre d'appel"],
  ['releve', 'Relevé de notes'],
] as const;
/**
 * Reached only when no prefix fits: `Registre_mai.pdf` is already settled by its name.
 */
const byFolder = {
  resultats: 'Résultats de composition',
  releves: 'Relevé de notes',
  registres: "Registre d'appel",
  fiches: 'Fiche de leçon',
  cantine: 'Cantine',
  maternelle: 'Maternelle',
  exercices: 'Exercices',
  sujets: "Sujet d'évaluation",
  etudes: 'Études surveillées',
} satisfies Readonly<Record<string, string>>;

/** The title under which "Mes documents" shows a document, from its file name and the word that its feature gave. */
export function documentCategoryTitle(name: string, subFolder: string): string {
  if (subFolder === 'directeur') return 'Espace Directeur';
  const lower = name.toLowerCase();
  return byName.find(([start]) => lower.startsWith(start))?.[1] ?? valueAt(byFolder, subFolder) ?? 'Document';
}
