import type { Received } from '../../../api/answerForm';
import type { Coverage, DashboardAnswer, MarksCompleteness, PeriodResults } from '../../../core/directorAnswers';
import { counted, formatWholePercent } from '../../../core/numbers';

/** Whether the attached classes are the whole school. */
export function coverageText({ classes_declarees, classes_rattachees = 0 }: Received<Coverage>) {
  if (typeof classes_declarees !== 'number')
    return `${counted(classes_rattachees, 'classe rattachée')}. Indiquez le nombre total de classes pour savoir si ces chiffres couvrent tout l'établissement.`;
  const rest = classes_declarees - classes_rattachees;
  return `${counted(classes_rattachees, 'classe rattachée')} sur ${classes_declarees} : ${
    rest === 0
      ? "tout l'établissement est couvert."
      : rest > 0
        ? "ces chiffres ne couvrent pas tout l'établissement."
        : 'une classe compte deux fois, ou ce nombre est à corriger. Vérifiez dans « Enseignants ».'
  }`;
}

/** At first no class is there. In September the school is empty again: each teacher has a new class. */
export function newYearText({ couverture = {}, annees = [], nb_classes }: Received<DashboardAnswer>) {
  if (nb_classes === 0 && annees.length === 1)
    return "Donnez le code de l'établissement à vos enseignants, puis confirmez leurs demandes (onglet Enseignants).";
  const { classes_declarees, classes_rattachees = 0 } = couverture;
  const isCovered = classes_rattachees >= (classes_declarees ?? 1);
  return annees.length > 1 && !isCovered
    ? `Nouvelle année : vos enseignants rattachent leur classe ${annees[0]} avec le code, puis renvoient leur fiche.`
    : undefined;
}

const hiddenNote = " Certains totaux sont masqués pour protéger les élèves d'une petite classe sans accord de partage.";

export const yearNote = ({ resultats_consolides: year }: Received<DashboardAnswer>): string =>
  `Réussite : moyenne annuelle au moins égale à la moitié de la note maximale (10/20, ou 5/10 au CP1-CP2), sur ${counted(
    year?.effectif_avec_moyenne ?? 0,
    'élève classé',
  )}.${year?.masque ? hiddenNote : ''}`;

export const periodNote = ({ masque, par_niveau = [] }: Received<PeriodResults>): string =>
  `Réussite : moyenne au moins égale à la moitié de la note maximale (10/20, ou 5/10 au CP1-CP2).${
    masque || par_niveau.some((level) => level.masque) ? hiddenNote : ''
  }`;

/** The success rates one after the other; nothing while there is only one. */
export function evolutionLines({ periodes_disponibles = [] }: Received<DashboardAnswer>): string[] {
  const lines = periodes_disponibles
    .filter(({ type_evaluation, taux_reussite }) => type_evaluation !== 'ANNUEL' && typeof taux_reussite === 'number')
    .map(({ libelle, taux_reussite }) => `${libelle} : ${formatWholePercent(taux_reussite)}`);
  return lines.length >= 2 ? lines : [];
}

/** Neither nothing nor all: one mark that is missing is not rounded away. */
const partOf = (entered: number): string => formatWholePercent(Math.min(0.99, Math.max(0.01, entered)));

/** The follow-up of marks entry in one evaluation: its first line, and what is missing. */
export function completenessLines(entry: Received<MarksCompleteness>): string[] {
  const { libelle = '', completes = 0, classes_concernees = 0, incompletes, sans_note } = entry;
  const begun = incompletes?.map(({ classe, avancement = 0 }) => `${classe} (${partOf(avancement)})`);
  return [
    `${libelle} : ${counted(completes, 'classe complète')} sur ${classes_concernees}`,
    ...(begun?.length ? [`Incomplètes : ${begun.join(', ')}`] : []),
    ...(sans_note?.length ? [`Sans note : ${sans_note.map(({ classe }) => classe).join(', ')}`] : []),
  ];
}
