import { valueAt } from '../../../core/valueAt';
import { textOf } from '../../../data/json';
import type { CellKey } from './cells';
import { isKindergarten, isModelB, type LessonSheet } from './sheet';

/** The sheets of CE2 in model B count their lessons in sequences, and write the learners' columns in their own way. */
export const isSequenceSheet = (sheet: LessonSheet): boolean =>
  isModelB(sheet) && (textOf(sheet['niveau']) ?? '').replace(/\s/g, '').toUpperCase() === 'CE2';

export const consigneLabel = (sheet: LessonSheet): string =>
  isSequenceSheet(sheet) ? 'Activités-enseignant.e' : 'Activités-maître';
export const productionLabel = (sheet: LessonSheet): string =>
  isSequenceSheet(sheet) ? 'Activités-apprenant.e.s' : 'Activités-élèves';
/** What stands below a line over the whole width: small children don't read it, they hear it and say it. */
export const writtenLabel = (sheet: LessonSheet): string => (isKindergarten(sheet) ? 'Texte à dire' : 'Trace écrite');
const positionLabel = (sheet: LessonSheet): string => (isSequenceSheet(sheet) ? 'Séquence' : 'Leçon');

const headerLabels = {
  Competence: 'Compétence',
  Theme: 'Thème',
  Lecon: 'Leçon',
  Seance: 'Séance',
  Documents: 'Documents',
  Materiels: 'Matériels',
  Materiel: 'Matériel',
  Support: 'Support',
  Duree: 'Durée',
  Semaine: 'Semaine',
  SousTheme: 'Sous-thème',
} satisfies Readonly<Record<string, string>>;

/** What a cell is called where it is corrected alone. `placeOf` gives the place at which a line is shown. */
export function cellLabel(sheet: LessonSheet, key: CellKey, placeOf: (row: number) => number): string {
  const [table, first = '', field = ''] = key.split('.');
  if (table === 'en_tete')
    return first === 'Position' ? positionLabel(sheet) : (valueAt(headerLabels, first) ?? first.replaceAll('_', ' '));
  if (table === 'hab') return `${field === 'habilete' ? 'Habileté' : 'Contenu'} ${Number(first) + 1}`;
  if (table === 'parties') return `Titre de la partie ${first}`;
  const place = placeOf(Number(first));
  return `${rowFieldLabel(sheet, field)}${place < 0 ? '' : ` · ligne ${place + 1}`}`;
}

function rowFieldLabel(sheet: LessonSheet, field: string): string {
  if (field === 'consigne') return consigneLabel(sheet);
  if (field === 'production') return productionLabel(sheet);
  if (field === 'trace_ecrite') return writtenLabel(sheet);
  const labels = {
    libelle_etape: "Intitulé de l'étape",
    libelle_role: 'Étape (Je fais / Nous faisons / Tu fais)',
    modalite: 'Stratégie (SP)',
    situation: "Situation d'apprentissage",
  } satisfies Readonly<Record<string, string>>;
  return valueAt(labels, field) ?? field;
}
