import { BookOpenCheck, FileDown, FileUp, FolderOpen, ListOrdered, SquarePen } from 'lucide-react';
import type { App } from '../../../app';
import { hasOwnTotals } from '../../../core/evaluations';
import { classLevelOf, isPrimaryLevel, type Level } from '../../../core/levels';
import { routes } from '../../../routes';
import type { Icon } from '../../../ui/icons/AppIcon';
import { activeClassOf, classDisplayName, classHub, type ClassEntry } from '../../schools';
import { importClassList, openImportTemplate } from './actions';

/** One thing that a class offers: a row of its tabs. */
export interface ClassShortcut {
  readonly title: string;
  readonly line: string | ((entry: ClassEntry) => string);
  readonly icon: Icon;
  /** What most teachers come for. */
  readonly main?: boolean;
  /** For the classes of some levels only. */
  readonly isFor?: (level: Level | undefined) => boolean;
  readonly open: (app: App, entry: ClassEntry) => unknown;
}

/** What is done with a class, day by day: the tab « Outils », which is there as soon as one of them is. */
export const classTools: readonly ClassShortcut[] = [
  {
    title: 'Saisie des notes',
    line: 'Toute la classe, par matière ou par élève',
    icon: SquarePen,
    main: true,
    isFor: isPrimaryLevel,
    open: (app, entry) => app.navigator.open(routes.marksEntry, { schoolClass: activeClassOf(entry) }),
  },
  {
    title: 'Matières et barèmes',
    line: ({ record }) =>
      hasOwnTotals(record.baremes_personnalises)
        ? 'Réglage propre à cette classe'
        : `Matières du ${classLevelOf(record)} · ajouter, retirer, changer un total`,
    icon: BookOpenCheck,
    isFor: isPrimaryLevel,
    async open(app, { schoolId, record }) {
      if (!(await app.navigator.open(routes.subjectTotals, { schoolId, schoolClass: record }))) return;
      await app.service(classHub).reread();
      app.navigator.showTimedMessage('Matières et barèmes enregistrés.');
    },
  },
];

/** The tab « Documents », by its headings. */
export const classDocuments: readonly { readonly heading: string; readonly rows: readonly ClassShortcut[] }[] = [
  {
    heading: 'Produire un document',
    rows: [
      {
        title: 'Liste des élèves (PDF / Word)',
        line: 'Choisir les colonnes à imprimer',
        icon: ListOrdered,
        open: (app, entry) =>
          app.navigator.open(routes.classList, {
            classId: entry.record.classroom_id,
            className: classDisplayName(entry),
            schoolYear: entry.schoolYear,
            schoolName: entry.schoolName,
            pupils: entry.record.eleves,
          }),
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
        open: (app) => app.navigator.open(routes.myDocuments),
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
        open: openImportTemplate,
      },
      {
        title: 'Importer depuis Excel',
        line: 'Charger la liste depuis un fichier (aperçu avant import)',
        icon: FileUp,
        open: importClassList,
      },
    ],
  },
];

/** Those that fit the level of the class. */
export const shortcutsOf = (rows: readonly ClassShortcut[], { record }: ClassEntry): readonly ClassShortcut[] => {
  const level = classLevelOf(record);
  return rows.filter(({ isFor }) => !isFor || isFor(level));
};
