/*
 * Offers what can be done with the results of one month's composition and carries out the action
 * picked. An action's value names both a verb and a format, so one function serves every entry: it
 * asks for the order of the pupils, has the file made, then passes that file to the one step that
 * the verb calls for.
 */
import { FileSpreadsheet, FileText, Send, Share2 } from 'lucide';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { monthlyPrefix } from '../../../core/evaluations';
import { showFileCreatedSheet } from '../../documents';
import { chooseOrder, exportResults, sendMadeToDirection } from '../../reportCards';
import { shareMade } from '../sharing/resultDocuments';

/**
 * Each value is a verb, an underscore and a key of `formats`. exportMonthlyComposition splits it
 * there, so a new entry has to keep that shape and use a verb that the function handles.
 */
export const monthActions = [
  { value: 'export_excel', label: 'Exporter (Excel)', icon: FileSpreadsheet },
  { value: 'export_pdf', label: 'Exporter (PDF)', icon: FileText },
  { value: 'export_word', label: 'Exporter (Word)', icon: FileText },
  { value: 'partager_word', label: 'Partager (Word)', icon: Share2 },
  { value: 'partager_pdf', label: 'Partager (PDF)', icon: Share2, apart: true },
  { value: 'partager_excel', label: 'Partager (Excel)', icon: Share2 },
  { value: 'envoyer_pdf', label: 'Envoyer au directeur (PDF)', icon: Send, apart: true },
  { value: 'envoyer_excel', label: 'Envoyer au directeur (Excel)', icon: Send },
] as const;
type MonthAction = (typeof monthActions)[number]['value'];

const formats = { excel: 'XLSX', pdf: 'PDF', word: 'DOCX' } as const;

export async function exportMonthlyComposition(
  app: App,
  schoolClass: ActiveClass,
  month: string,
  action: MonthAction,
): Promise<void> {
  // 'partager_word' gives 'partager' and 'word', hence a DOCX. The cast is not checked: a verb
  // without a branch below would make the file and then do nothing with it.
  const [what, format] = action.split('_') as ['export' | 'partager' | 'envoyer', keyof typeof formats];
  const order = await chooseOrder(app.navigator);
  if (!order) return;
  const wanted = { kind: 'evaluation', evaluation: monthlyPrefix + month, order } as const;
  const made = await exportResults(app, schoolClass, wanted, formats[format]);
  if (!made) return;
  if (what === 'export') await showFileCreatedSheet(app, made.file, made.after);
  if (what === 'partager') await shareMade(app, made);
  if (what === 'envoyer') await sendMadeToDirection(app, made);
}
