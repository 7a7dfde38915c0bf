/*
 * Holds the template that a plan starts from and the values that a new line starts from. `linesOf`
 * expands short rows into full lines, one call for each rubric, and `usual` supplies what the
 * template and `newLine` have in common. `newLine` also serves as the list of fields when
 * `keptPlan.ts` reads stored lines, so a field missing from it would not be read back. The tests
 * state the sums of each rubric, so a changed price or quantity has to be changed there too.
 */
import { firstSchoolYear } from '../../../../core/schoolYears';
import type { PlanLine } from './actionPlan';

/**
 * Spread into each line of the template and into `newLine`, so a change here reaches both.
 */
const usual = { periode: 'Septembre - Octobre', ressource: 'Subvention', source: 'COGES' };

/**
 * Without its fourth entry a row gets "Achat" as its activity; the few that are not purchases name
 * "Financement".
 */
type Bought = readonly [resultat: string, prix_unitaire: number, quantite: number, activite?: string];
/**
 * The rubric and the person in charge are given once for the whole group. `['Compas', 2500, 3]`
 * under PÉDAGOGIE becomes a full line that costs 7500. Rows keep their order, which is also the
 * order within a rubric on screen.
 */
const linesOf = (rubrique: string, responsable: string, bought: readonly Bought[]): PlanLine[] =>
  bought.map(([resultat, prix_unitaire, quantite, activite = 'Achat']) => ({
    ...{ rubrique, resultat, activite, ...usual, responsable, prix_unitaire, quantite },
  }));

/** For which the model's lines and prices were made. */
export const modelYear = firstSchoolYear;

/** The plan that every school begins with. */
export const defaultActionPlan: readonly PlanLine[] = [
  ...linesOf('PÉDAGOGIE', 'Trésorier adjoint', [
    ['Craies blanches', 1600, 96],
    ['Craies de couleurs', 3000, 31],
    ['Cahiers journaux', 500, 42],
    ['Répartitions mensuelles', 300, 80],
    ['Tableaux récapitulatifs', 300, 42],
    ['Compas', 2500, 3],
    ['Classeurs dossiers', 1500, 6],
    ['Cartons archives', 1000, 6],
    ['Plastiques pour dossiers', 2500, 4],
    ['Fiches scolaires', 5000, 3],
    ['Papiers ministres', 2000, 3],
    ['Papiers rames', 3500, 3],
    ['Markers', 500, 27],
    ['Blanco', 1000, 3],
    ['Registre matricule', 1000, 1],
    ['Scotch', 500, 3],
    ['Appui aux activités pédagogiques', 75000, 1, 'Financement'],
    ['Relevés de notes', 500, 16],
    ["Registre d'appel", 500, 21],
    ['Règles plates', 1500, 13],
    ['Bic', 5000, 2],
    ['Agrafeuses', 5000, 1],
    ['Agrafes', 500, 3],
  ]),
  ...linesOf('ÉQUIPEMENT', 'Trésorier adjoint', [
    ['Tableau phonético-syllabique', 8000, 3],
    ['Punaise', 2000, 1],
    ['Trombone', 1000, 3],
    ['Barrique', 30000, 1],
    ['Trépieds', 5000, 2],
    ['Corde à sauter', 5000, 3],
    ['Livres pour enseignants', 2500, 36],
    ['Nattes', 8000, 6],
    ['Outils PNAPAS', 10000, 3],
    ['Jeu de maillots', 35000, 2],
  ]),
  ...linesOf('CHARGES FIXES', 'Trésorier', [
    ['Soutien aux activités sportives', 10000, 1],
    ['Entretien de la cour', 50000, 1],
    ['Électricité', 10000, 1],
    ['Cantine', 12000, 2],
    ["Fêtes d'excellence DREN - IEPP", 10000, 2],
  ]),
  ...linesOf('SENSIBILISATION', 'Trésorier', [
    ['La propreté', 10000, 1, 'Financement'],
    ['Hygiène', 10000, 1, 'Financement'],
  ]),
];

/** What a new line begins with. */
export const newLine: PlanLine = {
  ...{ rubrique: 'PÉDAGOGIE', resultat: '', activite: 'Achat', ...usual, responsable: 'Trésorier adjoint' },
  ...{ prix_unitaire: 0, quantite: 0 },
};
