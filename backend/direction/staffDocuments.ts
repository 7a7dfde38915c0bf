import { committeeMemberGroups } from '../../src/core/committees';
import type { OfficesAnswer, StaffAnswer } from '../../src/core/directorAnswers';
import { formatDateWithTime, formatFullDate, formatShortDate } from '../../src/core/days';
import { uncountedTexts } from '../../src/core/headcount';
import { safeParse } from '../../src/core/safeParse';
import { readMemberSignature } from '../../src/core/signature';
import { valueAt } from '../../src/core/valueAt';
import { coverageText } from './attachedClasses';
import type { SchoolDocument } from './tableFile';

const shortDay = (day: string) => (safeParse(day) ? formatShortDate(day) : '');

export function staffDocument({
  annee_scolaire,
  etablissement,
  complements,
  classes: { listees, en_tout },
  lignes,
  total,
}: StaffAnswer): SchoolDocument {
  const known = [
    ['Date de création', complements['date_creation']],
    ['Secteur pédagogique', complements['secteur_pedagogique']],
    ['Distance école – IEP', complements['distance_iep_km'] && `${complements['distance_iep_km']} km`],
    ['Salles de classe', complements['nombre_salles']],
    ['Code école', complements['code_ecole'] || etablissement.code_officiel],
  ].flatMap(([label, value]) => (value ? [`${label} : ${value}`] : []));
  const { enseignants, garcons, filles, eleves, sans_genre } = total;
  return {
    title: 'Liste nominative du personnel enseignant',
    subtitle: [...known, ...coverageText(listees, en_tout), ...uncountedTexts({ sans_genre })].join(' · '),
    schoolYear: annee_scolaire,
    sections: [
      {
        name: '',
        columns: [
          { title: 'N°', share: 0.6 },
          { title: 'Nom et prénoms', share: 2.7 },
          { title: 'Sexe', share: 0.8 },
          { title: 'Fonction', share: 1.6 },
          { title: 'Matricule', share: 1.4 },
          { title: 'Emploi', share: 1 },
          { title: 'Classe / Éch.', share: 1 },
          { title: 'Classe tenue', share: 1.2 },
          { title: 'G', share: 0.7 },
          { title: 'F', share: 0.7 },
          { title: 'T', share: 0.8 },
          { title: 'Arrivée au poste', share: 1.3 },
          { title: 'Naissance', share: 1.8 },
          { title: 'Contacts', share: 1.8 },
        ],
        rows: [
          ...lignes.map((line) => [
            ...[String(line.numero), line.nom, line.genre, line.fonction, line.matricule, line.emploi],
            ...[[line.classe_grade, line.echelon].filter(Boolean).join(' / '), line.classe_tenue],
            ...[line.garcons, line.filles, line.total].map((count) => (count === null ? '–' : String(count ?? ''))),
            ...[
              safeParse(line.date_arrivee) ? formatFullDate(line.date_arrivee) : '',
              `${shortDay(line.date_naissance)} ${line.lieu_naissance}`.trim(),
            ],
            [line.contact1, line.contact2].filter(Boolean).join('\n'),
          ]),
          [
            '',
            `TOTAL : ${enseignants}`,
            '',
            '',
            '',
            '',
            '',
            '',
            String(garcons ?? '–'),
            String(filles ?? '–'),
            String(eleves),
            '',
            '',
            '',
          ],
        ],
      },
    ],
  };
}

export const officesDocument = ({ annee_scolaire, bureaux }: OfficesAnswer): SchoolDocument => ({
  title: 'Bureaux des activités',
  subtitle: bureaux.length === 0 ? 'Aucun bureau reçu' : '',
  schoolYear: annee_scolaire,
  sections: bureaux.map(({ libelle, responsable, envoye_le, membres }) => ({
    name: `${libelle} — responsable : ${responsable || '—'}, envoyé le ${formatDateWithTime(new Date(envoye_le))}`,
    columns: [
      { title: 'Groupe', share: 1.6 },
      { title: 'Fonction', share: 2 },
      { title: 'Nom et prénoms', share: 2.6 },
      { title: 'Classe', share: 1 },
      { title: 'Contact', share: 1.4 },
      { title: 'Signature', share: 1.6 },
    ],
    rows: membres.map(({ categorie, fonction, nom, classe, contact, signature }) => [
      ...[valueAt(committeeMemberGroups, categorie) ?? '', fonction, nom, classe, contact],
      readMemberSignature(signature) ?? '',
    ]),
  })),
});
