import type { StaffMember } from '../../src/core/directorAnswers';
import { uncountedTexts } from '../../src/core/headcount';
import { levels } from '../../src/core/levels';
import {
  costOf,
  formatAmount,
  lineCost,
  linesByRubric,
  planTotals,
  type ActionPlan,
} from '../../src/features/director/documents/actionPlan/actionPlan';
import type { StaffFigures } from '../../src/features/director/documents/staffForm/staffFigures';
import type { Establishment } from '../data/direction';
import type { Work } from '../http/route';
import { attachedClasses, coverageText, headcount } from './attachedClasses';
import { staffList } from './staff';
import type { SchoolDocument } from './tableFile';

/** The staff with the figures that its director typed, by the line's number, and the classes level by level. */
export function staffFormDocument(
  work: Work,
  school: Establishment,
  typed: Readonly<Record<string, StaffFigures>>,
): SchoolDocument {
  const { lignes, classes: withSheet } = staffList(work, school);
  const classes = attachedClasses(work, school).filter(({ reason }) => !reason);
  const jobs = new Map<string, number>();
  for (const { emploi } of lignes) jobs.set(emploi || '–', (jobs.get(emploi || '–') ?? 0) + 1);
  const row = (line: StaffMember) => {
    const figures = typed[line.numero];
    return [
      ...[
        line.classe_tenue,
        String(line.total ?? ''),
        line.matricule,
        line.nom,
        line.emploi,
        line.genre,
        line.fonction,
      ],
      ...[figures?.type_cours, figures?.vacation, figures?.malade_avec, figures?.malade_sans, figures?.rpl],
      '',
    ].map((text) => text ?? '');
  };
  return {
    title: "Fiche 4 : pyramide de l'école",
    subtitle: uncountedTexts({ sans_genre: headcount(classes.flatMap(({ pupils }) => pupils)).sans_genre }).join(),
    sections: [
      {
        name: ['Personnel', ...coverageText(withSheet.listees, withSheet.en_tout)].join(' · '),
        columns: [
          { title: 'Classe', share: 1.2 },
          { title: 'Effectif', share: 1 },
          { title: 'Matricule', share: 1.4 },
          { title: 'Nom et prénoms', share: 3 },
          { title: 'Emploi', share: 1 },
          { title: 'Sexe', share: 0.8 },
          { title: 'Fonction', share: 1.5 },
          { title: 'Type de cours', share: 1 },
          { title: 'Vacation', share: 1.1 },
          { title: 'Malade avec cert.', share: 1.1 },
          { title: 'Malade sans cert.', share: 1.1 },
          { title: 'RPL', share: 0.8 },
          { title: 'Émargement', share: 1.8 },
        ],
        rows: lignes.map(row),
      },
      {
        name: ['Pyramide', ...coverageText(classes.length, school.classes_declarees)].join(' · '),
        columns: ['Niveau', 'Classes', 'Garçons', 'Filles', 'Total'].map((title) => ({ title, share: 1 })),
        rows: [...levels.map((level) => [level, classes.filter(({ record }) => record!.niveau === level)] as const)]
          .filter(([, own]) => own.length > 0)
          .concat([['TOTAL' as never, classes]])
          .map(([level, own]) => {
            const { garcons, filles, effectif } = headcount(own.flatMap(({ pupils }) => pupils));
            return [level, ...[own.length, garcons, filles, effectif].map((count) => String(count ?? '–'))];
          }),
      },
      {
        name: 'Emplois',
        columns: ['Emploi', 'Nombre'].map((title) => ({ title, share: 1 })),
        rows: [...jobs].map(([job, count]) => [job, String(count)]),
      },
    ],
  };
}

export function actionPlanDocument(plan: ActionPlan): SchoolDocument {
  const { office, expenses, left } = planTotals(plan);
  return {
    title: "Plan d'action du COGES",
    subtitle: `Subvention reçue : ${formatAmount(plan.subvention)}`,
    sections: [
      ...linesByRubric(plan.lignes).map(([rubric, lines]) => ({
        name: rubric,
        columns: [
          { title: 'Résultat attendu', share: 2.6 },
          { title: 'Activité', share: 1.3 },
          { title: "Période d'exécution", share: 1.9 },
          { title: 'Responsable', share: 1.6 },
          { title: 'Ressource', share: 1.1 },
          { title: 'Source', share: 1 },
          { title: 'Prix unitaire', share: 1.1 },
          { title: 'Quantité', share: 0.9 },
          { title: 'Coût global', share: 1.3 },
        ],
        rows: [
          ...lines.map((line) => [
            ...[line.resultat, line.activite, line.periode, line.responsable, line.ressource, line.source],
            ...[formatAmount(line.prix_unitaire), String(line.quantite), formatAmount(lineCost(line))],
          ]),
          ['Sous-total', '', '', '', '', '', '', '', formatAmount(costOf(lines))],
        ],
      })),
      {
        name: 'Récapitulatif',
        columns: [
          { title: 'Poste', share: 3 },
          { title: 'Montant', share: 1 },
        ],
        rows: [
          ['Fonctionnement bureau COGES (10 % de la subvention)', formatAmount(office)],
          ['Total des dépenses', formatAmount(expenses)],
          ['Reste disponible', formatAmount(left)],
        ],
      },
    ],
  };
}
