import type { SentCategory } from '../../src/core/sentCategories';
import type { Data } from '../data/data';
import type { Establishment } from '../data/direction';
import { printedDocx } from '../printing/docx';

const envoye_le = '2026-10-12T09:30:00.000Z';

/** Gives a direction the personnel sheet of a teacher. */
export function keepSheet(data: Data, school: Establishment, account: string, contenu: Record<string, string>): void {
  const { annee_scolaire } = school;
  const sending = { type: 'FICHE_PERSONNEL', activite: '', annee_scolaire, contenu, envoye_le } as const;
  data.transaction(() =>
    data.sendings.set([account, annee_scolaire, sending.type, ''].join('|'), {
      ...{ account, etablissement_id: school.id, ...sending },
    }),
  );
}

export const sampleSheet = (
  { civilite, nom_enseignant }: { civilite: string; nom_enseignant: string },
  index = 0,
): Record<string, string> => ({
  nom: nom_enseignant,
  genre: civilite === 'M.' ? 'M' : 'F',
  fonction: civilite === 'M.' ? 'Adjoint' : 'Adjointe',
  matricule: `${345_120 + index}K`,
  emploi: index % 2 ? 'IA' : 'IO',
  classe_grade: '2',
  echelon: '3',
  date_arrivee: '2019-09-16',
  date_naissance: `198${index}-03-07`,
  lieu_naissance: 'BOUAKÉ',
  contact1: `07010203${index}0`,
  contact2: '',
});

/** The office of a committee, signed by a pupil and a parent. */
export function keepOffice(data: Data, school: Establishment, account: string, activite = 'cooperative'): void {
  const { annee_scolaire } = school;
  const signature = [
    [
      [0.1, 0.7],
      [0.3, 0.2],
      [0.5, 0.8],
      [0.9, 0.3],
    ],
  ];
  const membres = [
    { categorie: 'eleve', fonction: 'Président(e)', nom: 'BAMBA Awa', classe: 'CM2 A', contact: '', signature },
    { categorie: 'eleve', fonction: 'Secrétaire général(e)', nom: 'KONE Ali', classe: 'CM1 A', contact: '' },
    { categorie: 'parent', fonction: "Parent d'élève", nom: 'YAO Marc', classe: '', contact: '0701020304', signature },
  ];
  data.transaction(() =>
    data.sendings.set([account, annee_scolaire, 'BUREAU', activite].join('|'), {
      ...{ account, etablissement_id: school.id, type: 'BUREAU', activite, annee_scolaire },
      ...{ contenu: { membres }, envoye_le },
    }),
  );
}

/** A document that a teacher sent, which Word opens. */
export function keepDocument(
  data: Data,
  school: Establishment,
  account: string,
  { categorie, titre, nom_fichier }: { categorie: SentCategory; titre: string; nom_fichier?: string },
): void {
  const id = [account, categorie].join('|');
  const bytes = printedDocx({ title: titre, blocks: [{ kind: 'title', text: titre }] });
  data.transaction(() =>
    data.sentDocuments.set(id, {
      ...{ id, account, etablissement_id: school.id, categorie, titre, reference: titre, format: 'DOCX' },
      ...{ nom_fichier: nom_fichier ?? `${categorie}.docx`, annee_scolaire: school.annee_scolaire, recu_le: envoye_le },
      octets: Buffer.from(bytes).toString('base64'),
    }),
  );
}
