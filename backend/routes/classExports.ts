import * as v from 'valibot';
import { counted } from '../../src/core/numbers';
import { conditionLabels, manualLabels, manuals, renewalLabels } from '../../src/features/handouts/distributionEntry';
import { comparePupilsByName } from '../../src/data/pupilOrder';
import { tableFile } from '../direction/tableFile';
import { mostPupils } from '../pupilImport/readPupilList';
import { Malformed } from '../http/refusal';
import { account } from '../http/route';
import { list, text, year } from '../http/shapes';

const named = { nom: text, prenoms: text, sexe: text, matricule: text, contacts: text };
const kitPupil = v.strictObject({ ...named, recu: v.boolean(), nom_parent: text });
const manual = v.strictObject({
  recu: v.boolean(),
  etat: v.picklist(['', 'BON', 'MOINS_BON', 'MAUVAIS']),
  renouveler: v.picklist(['', 'OUI', 'NON']),
});
const manualPupil = v.strictObject({
  ...named,
  manuels: v.strictObject({ francais: manual, mathematiques: manual }),
});
type KitPupil = v.InferOutput<typeof kitPupil>;
type ManualPupil = v.InferOutput<typeof manualPupil>;

/** What was handed out in a class, as its teacher ticked it: the phone sends all that is printed. */
export const classExportRoutes = [
  account(
    'POST /directeur/export-classe',
    {
      body: {
        document: v.picklist(['kits', 'manuels']),
        format: v.picklist(['PDF', 'DOCX', 'XLSX']),
        ...{ ecole: text, classe: text, annee_scolaire: year, drena: text, iepp: text },
        eleves: list(v.union([kitPupil, manualPupil]), mostPupils),
      },
    },
    ({ body: { document, format, ecole, classe, annee_scolaire, drena, iepp, eleves }, ...work }) => {
      const pupils = eleves.toSorted(comparePupilsByName);
      const kits = pupils.filter((pupil): pupil is KitPupil => 'recu' in pupil);
      const books = pupils.filter((pupil): pupil is ManualPupil => 'manuels' in pupil);
      if ((document === 'kits' ? kits : books).length < pupils.length)
        throw new Malformed(`pupils without ${document}`);
      return tableFile(
        work,
        {
          title: document === 'kits' ? 'DISTRIBUTION DES KITS SCOLAIRES' : 'GESTION DES MANUELS PNAPAS',
          ...{ subtitle: '', drena, iepp, school: ecole, className: classe, schoolYear: annee_scolaire, teacher: '' },
          sections: document === 'kits' ? [kitTable(kits)] : manuals.map((one) => manualTable(books, one)),
          signatories: [
            { title: "L'enseignant(e)", name: '' },
            { title: 'La direction', name: '' },
          ],
          sectionPerPage: document === 'manuels',
        },
        format,
      );
    },
  ),
];

const kitTable = (pupils: readonly KitPupil[]) => ({
  name: countLine(pupils, ({ recu }) => recu, 'le kit'),
  columns: [
    ...[...pupilColumns, column('Kit reçu', 2), column('Nom du parent', 5), column('Contact', 4)],
    column('Émargement', 4), // the parents sign there
  ],
  rows: pupils.map((pupil, index) => [
    ...pupilCells(pupil, index),
    ...[yesOrNo(pupil.recu), pupil.nom_parent, pupil.contacts, ''],
  ]),
});

const manualTable = (pupils: readonly ManualPupil[], subject: (typeof manuals)[number]) => ({
  name: countLine(
    pupils,
    ({ manuels }) => manuels[subject].recu,
    `le manuel de ${manualLabels[subject].toLowerCase()}`,
  ),
  short: manualLabels[subject],
  columns: [...pupilColumns, column('Manuel reçu', 2), column('État', 3), column('À renouveler', 3)],
  rows: pupils.map((pupil, index) => {
    const { recu, etat, renouveler } = pupil.manuels[subject];
    return [
      ...pupilCells(pupil, index),
      ...[yesOrNo(recu), etat && conditionLabels[etat], renouveler && renewalLabels[renouveler]],
    ];
  }),
});

const column = (title: string, share: number) => ({ title, share });
const pupilColumns = [column('N°', 1), column('Nom et prénoms', 7), column('Sexe', 1.5), column('Matricule', 3)];
const pupilCells = ({ nom, prenoms, sexe, matricule }: KitPupil | ManualPupil, index: number) => [
  ...[String(index + 1), `${nom} ${prenoms}`.trim(), sexe, matricule],
];
const yesOrNo = (yes: boolean) => (yes ? 'Oui' : 'Non');

const countLine = <Pupil>(pupils: readonly Pupil[], received: (pupil: Pupil) => boolean, what: string) =>
  `${pupils.filter(received).length} / ${counted(pupils.length, 'élève')} ${pupils.length > 1 ? 'ont' : 'a'} reçu ${what}`;
