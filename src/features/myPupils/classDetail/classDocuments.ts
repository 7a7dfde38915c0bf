/*
 * Builds the three sections of the documents tab: what can be produced, what has been produced
 * already, and the Excel list to download or import. Each row carries its own `open`, so whoever
 * draws the rows need not know whether a screen, a message or a file follows. The level of the
 * class decides on the results rows, and its number of pupils on what the kit and textbook rows
 * do.
 */
import {
  BookCheck,
  CalendarRange,
  ClipboardCheck,
  FileDown,
  FileUp,
  FolderOpen,
  GraduationCap,
  ListOrdered,
  Package,
  Table,
  TableProperties,
} from 'lucide';
import { classLevelOf, isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { activeClassOf, classDisplayName, pupilCountOf, type ClassEntry } from '../../schools';
import { importClassList, openImportTemplate } from './actions';
import { leadingTo, type ClassShortcut } from './classShortcuts';
import { evaluationResults, epsGroups } from './classTools';

export interface DocumentSection {
  readonly heading: string;
  /**
   * `classOffers` joins these rows to the tools and keeps the later one of each title, so a title
   * reused here for something else would push a tool out.
   */
  readonly rows: readonly ClassShortcut[];
}

/** The tab « Documents », in its order. */
export const classDocuments = (entry: ClassEntry): readonly DocumentSection[] => [
  {
    heading: 'Produire un document',
    rows: [
      {
        title: 'Répartition mensuelle',
        line: 'Programme du mois, PDF / Word',
        icon: CalendarRange,
        ...leadingTo(routes.monthlyDistribution, entry),
      },
      {
        title: 'Tableau récapitulatif (PDF / Word)',
        line: 'Effectifs, âges, scolarité, chants et poésie',
        icon: Table,
        ...leadingTo(routes.classSummary, entry),
      },
      epsGroups(entry),
      {
        title: "Rapports du registre d'appel",
        line: 'Absences du mois, assiduité, export',
        icon: ClipboardCheck,
        ...leadingTo(routes.attendanceRegister, entry),
      },
      {
        title: 'Liste des élèves (PDF / Word)',
        line: 'Choisir les colonnes à imprimer',
        icon: ListOrdered,
        // This screen is given the id, the names and the pupils one by one, not the `schoolClass`
        // that `leadingTo` hands over.
        open: (app) =>
          app.navigator.open(routes.classList, {
            classId: entry.record.classroom_id,
            className: classDisplayName(entry),
            schoolYear: entry.schoolYear,
            schoolName: entry.schoolName,
            pupils: entry.record.eleves,
          }),
      },
      ...(isPrimaryLevel(classLevelOf(entry.record)) ? [evaluationResults(entry), ...printedResults(entry)] : []),
      {
        title: 'Distribution des kits',
        line: 'Cocher les élèves servis, parents · PDF / Word / Excel',
        icon: Package,
        ...handingOut(routes.kitDistribution, entry),
      },
      {
        title: 'Gestion des manuels PNAPAS',
        line: 'Cocher les élèves servis, état du manuel · PDF / Word / Excel',
        icon: BookCheck,
        ...handingOut(routes.textbookDistribution, entry),
      },
    ],
  },
  {
    heading: 'Documents déjà produits',
    rows: [
      {
        title: 'Mes documents',
        line: 'Documents produits sur ce téléphone (30 jours)',
        icon: FolderOpen,
        main: true,
        // No class is passed on: the row opens the same screen from whichever class it is tapped.
        open: ({ navigator }) => navigator.open(routes.myDocuments),
      },
    ],
  },
  {
    heading: 'Liste de la classe (Excel)',
    rows: [
      {
        title: 'Télécharger le modèle Excel vierge',
        line: 'Modèle à remplir puis réimporter',
        icon: FileDown,
        open: (app) => openImportTemplate(app, entry),
      },
      {
        title: 'Importer depuis Excel',
        line: 'Charger la liste depuis un fichier (aperçu avant import)',
        icon: FileUp,
        open: (app) => importClassList(app, entry),
      },
    ],
  },
];

/**
 * The row stays in the list for an empty class, but its tap only shows a message. The pupils are
 * counted when the rows are built, not at the tap, so the rows must be built again from the new
 * entry once a first pupil has come in. `to` has the type of the kit route, so another route fits
 * only if it takes the same parameters.
 */
const handingOut = (to: typeof routes.kitDistribution, entry: ClassEntry): Pick<ClassShortcut, 'open'> =>
  pupilCountOf(entry) > 0
    ? leadingTo(to, entry)
    : { open: ({ navigator }) => navigator.showTimedMessage("La classe n'a aucun élève.") };

/** They lead to no screen: a few questions, then the file. */
const printedResults = (entry: ClassEntry): readonly ClassShortcut[] => [
  {
    title: 'Bulletins de la classe (PDF)',
    line: 'Un bulletin par élève · 1, 2 ou 4 par feuille',
    icon: GraduationCap,
    // The report card code is fetched at the tap, so the tab opens without it.
    open: async (app) => (await import('../../reportCards')).printClassReportCards(app, activeClassOf(entry)),
  },
  {
    title: "Tableaux de résultats et synthèse de l'année",
    line: 'Toute la classe · PDF / Word / Excel',
    icon: TableProperties,
    // No format is passed here, whereas the export items of the class menu each set one.
    open: async (app) => (await import('../../reportCards')).exportClassDocument(app, activeClassOf(entry)),
  },
];
