/*
 * Builds the menu of a class, where the `value` of an item is the function to call once it is
 * chosen. Editing, importing and deleting are there for every class; the exports of marks and the
 * report cards are added for a primary level only.
 */
import type { App } from '../../../app';
import { classLevelOf, isPrimaryLevel } from '../../../core/levels';
import type { MenuItem } from '../../../ui/PopupMenu';
import { activeClassOf, deleteClass, editClass, type ClassEntry } from '../../schools';
import { importClassList } from './actions';

/** What is done with the class as a whole; `leave` once it is put away. */
export function classMenu(app: App, entry: ClassEntry, leave: () => void): readonly MenuItem<() => unknown>[] {
  const results = () => import('../../reportCards');
  // Gives only the `value`, to be spread beside a label. « PDF » is used twice, told apart by
  // `toDirection`.
  const exporting = (format: 'XLSX' | 'PDF' | 'DOCX', toDirection = false) => ({
    value: async () => (await results()).exportClassDocument(app, activeClassOf(entry), { format, toDirection }),
  });
  return [
    { label: 'Modifier la classe', value: () => editClass(app, entry) },
    { label: 'Importer depuis Excel', value: () => importClassList(app, entry) },
    {
      label: 'Supprimer la classe',
      // `leave` runs only once the deletion has gone through; otherwise the page stays open.
      value: async () => {
        if (await deleteClass(app, entry)) leave();
      },
    },
    ...(isPrimaryLevel(classLevelOf(entry.record))
      ? [
          { label: 'Exporter les notes (Excel)', apart: true, ...exporting('XLSX') },
          { label: 'Exporter les notes (PDF)', ...exporting('PDF') },
          { label: 'Exporter les notes (Word)', ...exporting('DOCX') },
          {
            label: 'Tous les bulletins de la classe (PDF)',
            value: async () => (await results()).printClassReportCards(app, activeClassOf(entry)),
          },
          { label: 'Envoyer les résultats au directeur (PDF)', ...exporting('PDF', true) },
        ]
      : []),
  ];
}
