/*
 * Lists the pages that a director's documents lead to, as plain data: what to show for each, how
 * to open it and, for some, which formats it can be had in without opening it. An entry's `open`
 * gets the navigator and the school from whoever draws the list, so nothing here holds state. The
 * order of the array is the order in which the entries are given.
 */
import { FileBadge, Inbox, Landmark, Users, UsersRound } from 'lucide';
import { routes } from '../../../routes';
import type { Icon } from '../../../ui/icons/AppIcon';
import type { Navigator } from '../../../ui/navigator';
import type { Establishment } from '../../direction';
import type { StaffExportButtonsProps } from './PersonnelExportButtons';

interface DocumentsPage {
  readonly icon: Icon;
  readonly title: string;
  readonly text: string;
  readonly button: string;
  /**
   * The tests press the button by this id, so renaming one means changing them too.
   */
  readonly testId: string;
  /**
   * Takes the school as an argument because the list is a constant shared by all schools; an entry
   * may ignore it.
   */
  readonly open: (navigator: Navigator, school: Establishment) => Promise<unknown>;
  /** The page's content as a document, without opening it. */
  readonly document?: Pick<StaffExportButtonsProps, 'document' | 'formats'>;
}
/** What a director reads and fills in, each with its own page. */
export const pages: readonly DocumentsPage[] = [
  {
    // The one entry that hands no school to its route.
    open: (navigator) => navigator.open(routes.receivedDocuments),
    icon: Inbox,
    title: 'Documents reçus des enseignants',
    text: "Listes de classe, résultats de composition, statistiques, journaux, répartitions, tableaux récapitulatifs, groupes d'EPS envoyés avec « Envoyer au directeur ».",
    button: 'Voir',
    testId: 'voir_documents_recus',
  },
  {
    // Its `document` gives the name and formats that `PersonnelExportButtons` takes; the name also
    // begins the test ids there, as in "liste_nominative_XLSX".
    open: (navigator, school) => navigator.open(routes.staffList, { school }),
    icon: Users,
    title: 'Liste nominative du personnel',
    text: 'Fiches envoyées par les enseignants ; classe tenue et effectif repris de leurs classes.',
    button: 'Voir',
    testId: 'voir_liste_nominative',
    document: { document: 'liste_nominative', formats: ['PDF', 'XLSX', 'DOCX'] },
  },
  {
    // Offered as PDF and DOCX but not as a spreadsheet, unlike the staff list.
    open: (navigator, school) => navigator.open(routes.committeeOffices, { school }),
    icon: UsersRound,
    title: 'Bureaux des activités',
    text: 'Coopérative, Culture, Mères-filles : bureaux envoyés par les responsables, avec les signatures.',
    button: 'Voir',
    testId: 'voir_bureaux',
    document: { document: 'bureaux', formats: ['PDF', 'DOCX'] },
  },
  {
    // Has no `document`, so this entry offers nothing to export directly.
    open: (navigator, school) => navigator.open(routes.staffForm, { school }),
    icon: FileBadge,
    title: "Fiche 4 : pyramide de l'école",
    text: 'Remplie depuis la liste nominative du personnel (IO, IA, IAS) ; vous complétez vacation, malades, RPL.',
    button: 'Ouvrir',
    testId: 'ouvrir_fiche4',
  },
  {
    // Has no `document` either: the plan is kept on the phone, and its editor exports it together
    // with the subsidy and lines it sends along.
    open: (navigator, school) => navigator.open(routes.actionPlan, { school }),
    icon: Landmark,
    title: "PACC : plan d'action du COGES",
    text: 'Modèle pré-rempli et modifiable ; coûts, sous-totaux, COGES 10 % de la subvention et reste calculés.',
    button: 'Ouvrir',
    testId: 'ouvrir_pacc',
  },
];
