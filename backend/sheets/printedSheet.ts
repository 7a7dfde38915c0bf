import { isJsonMap } from '../../src/data/json';
import { cellText, partOf, splitRoleFromStepLabel, type LessonSheet } from '../../src/features/sheets';

export type Pair = readonly [label: string, text: string];

/** A lesson sheet as both kinds of documents print it. */
export interface PrintedSheet {
  readonly title: string;
  readonly left: readonly Pair[];
  readonly right: readonly Pair[];
  readonly skills: readonly Pair[];
  readonly situation: string;
  readonly columns: readonly [string, string, string, string];
  readonly parts: readonly PrintedPart[];
  readonly foot: string;
}
interface PrintedPart {
  readonly title: string;
  readonly lines: readonly PrintedLine[];
}
interface PrintedLine {
  /** Step, teacher, strategy, pupils. */
  readonly cells: readonly [string, string, string, string];
  readonly written: string;
}

const partTitles = { I: 'I. Présentation', II: 'II. Développement', III: 'III. Évaluation' } as const;

export function printedSheet(sheet: LessonSheet, teacher = ''): PrintedSheet {
  const header = isJsonMap(sheet['en_tete']) ? sheet['en_tete'] : {};
  const maps = (list: unknown) => (Array.isArray(list) ? list.filter(isJsonMap) : []);
  const rows = maps(sheet['deroulement']);
  const titles = isJsonMap(sheet['titres_parties']) ? sheet['titres_parties'] : {};
  const parts: { title: string; lines: PrintedLine[] }[] = [];
  let last: string | undefined;
  for (const row of rows) {
    const part = partOf(row['phase']);
    if (part !== last) parts.push({ title: cellText(titles[part]) || partTitles[part], lines: [] });
    last = part;
    const [consigne, modalite, production, written] = ['consigne', 'modalite', 'production', 'trace_ecrite'].map(
      (column) => cellText(row[column]),
    ) as [string, string, string, string];
    parts.at(-1)!.lines.push({ cells: [stepOf(row), consigne, modalite, production], written });
  }
  const pair = (label: string, value: unknown): Pair[] => (cellText(value) ? [[label, cellText(value)]] : []);
  return {
    title: (cellText(sheet['titre_affiche']) || cellText(sheet['discipline'])).toUpperCase(),
    left: [
      ...pair('Compétence', header['Competence']),
      ...pair('Thème', header['Theme']),
      ...pair('Leçon', header['Position']),
      ...pair('Séance', header['Seance']),
      ...pair('Support', header['Support']),
      ...pair('Matériel', header['Materiels']),
      ...pair('Documents', header['Documents']),
    ],
    right: [
      ['Niveau', cellText(sheet['niveau'])],
      ['Durée', cellText(header['Duree'])],
      ['Semaine', cellText(header['Semaine'])],
      ['Date', cellText(header['Date'])],
      ['N° Fiche', cellText(header['NumeroFiche'])],
    ],
    skills: maps(sheet['habiletes_contenus']).flatMap(({ habilete, contenu }) =>
      cellText(habilete) || cellText(contenu) ? [[cellText(habilete), cellText(contenu).replace(/[ .;,]+$/, '')]] : [],
    ),
    situation: rows.map(({ situation }) => cellText(situation)).find(Boolean) ?? '',
    columns: ['Phases didactiques / Étapes', 'Activités-maître', 'Stratégies pédagogiques', 'Activités-élèves'],
    parts,
    foot: teacher.trim(),
  };
}

/** What the teacher called a step, else what its phase says after the colon. */
function stepOf({ phase, libelle_etape, libelle_role }: Record<string, unknown>): string {
  const text = cellText(phase);
  const { step, role } = splitRoleFromStepLabel(text.slice(text.indexOf(':') + 1).trim());
  const plain = role && !/fai(s|sons)$/i.test(role) ? role : undefined;
  const label = cellText(libelle_etape) || step || plain || '';
  const who = cellText(libelle_role) || (plain ? '' : role);
  return [label, who && `(${who})`].filter(Boolean).join('\n');
}
