/*
 * Turns a monthly report into titled sections of text lines and tables, with nothing in them that
 * depends on the file format. The content is normalised once, then handed with `final` to one
 * builder for each section, A to F. The builders share no other state, and their order in
 * `buildReportDocumentModel` is the printed order. `final` goes along because an empty answer may
 * be worded differently once nothing more can be filled in.
 */
import { monthAndYear } from '../../../core/days';
import { kindergartenLevels, primaryLevels, type Level } from '../../../core/levels';
import { valueAt } from '../../../core/valueAt';
import {
  enrolmentLineNonRepeaters,
  enrolmentLineTotal,
  enrolmentTotals,
  manualCorrectionLevels,
} from '../content/enrolment';
import { reportFieldLabels } from '../content/fieldLabels';
import {
  identificationKeys,
  isCount,
  needCategories,
  normalizeReportContent,
  textFrom,
  type LevelLine,
  type MonthlyReportContent,
} from '../content/reportContent';
import { isFinalVersion, type MonthlyReportRecord } from '../content/reportRecord';
import { missingText, reportDateText, reportNumberText, reportValueText } from './reportTexts';

/** A report as it stands on paper, whatever the format. */
export interface ReportDocumentModel {
  readonly content: MonthlyReportContent;
  /** Nothing will be added to it: what is missing is no longer to be filled. */
  readonly final: boolean;
  readonly sections: readonly ReportSection[];
}
export interface ReportSection {
  readonly title: string;
  /**
   * Lines and tables in printed order. A line may be a heading, which `isHeadingLine` tells from
   * its text alone.
   */
  readonly elements: readonly (string | ReportTable)[];
}
/**
 * Each row has as many cells as `header` and `widths` have entries, the row that stands in for an
 * empty table included. A new column has to be added in all of these places.
 */
export interface ReportTable {
  readonly header: readonly string[];
  /** Relative. */
  readonly widths: readonly number[];
  readonly rows: readonly (readonly string[])[];
  /** The ranks of rows in bold. */
  readonly boldRows?: readonly number[];
  /** All columns but the first. */
  readonly centred?: boolean;
  /** In smaller letters. */
  readonly compact?: boolean;
}

/** A record without its content cannot be printed. */
export function buildReportDocumentModel(record: MonthlyReportRecord): ReportDocumentModel {
  // Records that come from a list have no content, so the full one must be fetched before
  // printing.
  if (!record.contenu) throw new Error('a report without content');
  const content = normalizeReportContent(record.contenu);
  // A replaced version counts as final too, though a corrected one has followed it.
  const final = isFinalVersion(record);
  const given = { content, final };
  const sections = [
    identification(given, record),
    { title: 'B. PERSONNEL ET ÉLÈVES', elements: [...enrolment(given), ...staff(given), ...classes(given)] },
    school(given),
    activities(given),
    needs(given),
    conclusion(given),
  ];
  return { content, final, sections };
}

/** Printed larger and bold: « C2. Locaux », and what stands above a table of needs. */
export const isHeadingLine = (line: string): boolean => /^[A-F]\d\. /.test(line) || labels.has(line);
/**
 * The whole line must equal a label. `needs` prints a label by itself, which makes it a heading,
 * while `lineOf` adds a colon and a value, so its lines stay ordinary text.
 */
const labels = new Set<string>(Object.values(reportFieldLabels));

type Given = Pick<ReportDocumentModel, 'content' | 'final'>;
type Label = keyof typeof reportFieldLabels;

const rubrics = (rows: readonly (readonly [string, string])[]): ReportTable => ({
  header: ['RUBRIQUE', 'RÉPONSE'],
  widths: [2.2, 3],
  rows,
});
/**
 * The order of `keys` is the order of the rows. The opening date is put into its printed form
 * first and then treated like any other value.
 */
const rubricsOf = <Key extends Label>(part: Readonly<Record<Key, unknown>>, keys: readonly Key[], final: boolean) =>
  rubrics(
    keys.map((key) => {
      const value = key === 'date_ouverture' ? reportDateText(part[key]) : part[key];
      return [reportFieldLabels[key], reportValueText(value, final)];
    }),
  );
const lineOf = <Key extends Label>(part: Readonly<Record<Key, unknown>>, key: Key, final: boolean): string =>
  `${reportFieldLabels[key]} : ${reportValueText(part[key], final)}`;

function identification({ content, final }: Given, { mois }: MonthlyReportRecord): ReportSection {
  const { rows } = rubricsOf(content.identification, identificationKeys, final);
  // The month comes from the record, not from the content, and is added as the last row. The cast
  // only restores the pairs that `ReportTable` widens to lists of strings.
  const table = rubrics([...(rows as [string, string][]), ['Mois concerné', monthAndYear(mois)]]);
  return { title: "A. IDENTIFICATION DE L'ÉTABLISSEMENT", elements: [table] };
}

function enrolment({ content, final }: Given): (string | ReportTable)[] {
  const { lignes, maternelle, calcule_le, justification } = content.effectifs;
  const texts = (values: readonly unknown[]) => values.map((value) => reportNumberText(value, final));
  // Seven cells in the order of the header. The total and the non-repeaters are worked out from
  // the line by the helpers in `enrolment`.
  const line = (one: LevelLine) => [
    one.niveau,
    ...texts([one.garcons, one.filles, enrolmentLineTotal(one), one.redoublants]),
    ...texts([enrolmentLineNonRepeaters(one), one.abandons]),
  ];
  // The lines of some levels, followed by their own total. Since the totals take the same levels,
  // the kindergarten is not counted in the primary total.
  const block = (levels: readonly Level[], label: string) => {
    const { garcons, filles, total, redoublants, non_redoublants, abandons } = enrolmentTotals(content, levels);
    return [
      ...lignes.filter(({ niveau }) => levels.includes(niveau)).map(line),
      [label, ...texts([garcons, filles, total, redoublants, non_redoublants, abandons])],
    ];
  };
  // The bold ranks below rest on this order. The kindergarten total is found at
  // `kindergartenLevels.length`, which needs one line for each of these levels: were there three,
  // they would take ranks 0 to 2 and the total rank 3. The primary total is the last row in either
  // case.
  const rows = [
    ...(maternelle ? block(kindergartenLevels, 'Total maternelle') : []),
    ...block(primaryLevels, maternelle ? 'TOTAL GÉNÉRAL (primaire)' : 'TOTAL GÉNÉRAL'),
  ];
  const computed = ` (calculés depuis les listes de classe le ${reportDateText(calcule_le)}, valeurs déclarées par le directeur)`;
  // Levels corrected by hand bring in the line with the justification; without any, that line is
  // left out, even if a justification was typed.
  const corrected = manualCorrectionLevels(content);
  return [
    `B1. Effectifs des élèves${calcule_le ? computed : ''}`,
    {
      header: ['NIVEAU', 'GARÇONS', 'FILLES', 'TOTAL', 'REDOUBL.', 'NON-REDOUBL.', 'ABANDONS'],
      widths: [1.3, 1, 1, 1, 1.1, 1.3, 1.1],
      rows,
      boldRows: [...(maternelle ? [kindergartenLevels.length] : []), rows.length - 1],
      centred: true,
    },
    'Les abandons ne sont pas déduits des effectifs inscrits.',
    ...(corrected.length > 0
      ? [`Corrections manuelles (${corrected.join(', ')}) : ${reportValueText(justification, final)}`]
      : []),
  ];
}

function staff({ content: { personnel }, final }: Given): (string | ReportTable)[] {
  // For these two statuses the word takes the place of the number in the MATRICULE column, even if
  // the line has one. Any other status prints the number.
  const withoutNumber = { benevole: 'Bénévole', autre: 'Autre' } satisfies Readonly<Record<string, string>>;
  const rows = personnel.lignes.map((line, index) => [
    String(index + 1),
    ...[line.nom, line.sexe, valueAt(withoutNumber, line.statut ?? '') ?? line.matricule].map(textFrom),
    ...[line.corps, line.grade, line.cours, line.fonction, line.contact].map(textFrom),
  ]);
  return [
    'B2. Personnel enseignant',
    {
      header: ['N°', 'NOM ET PRÉNOMS', 'SEXE', 'MATRICULE', 'CORPS', 'GRADE', 'COURS', 'FONCTION', 'CONTACT'],
      widths: [0.5, 2.6, 0.6, 1.3, 1, 0.8, 1, 1.3, 1.4],
      rows: rows.length > 0 ? rows : [['', missingText(final), '', '', '', '', '', '', '']],
      compact: true,
    },
    ...(personnel.mouvements ? [`Mouvements de personnel pendant le mois : ${personnel.mouvements}`] : []),
  ];
}

function classes({ content, final }: Given): (string | ReportTable)[] {
  // Only `true` gives a cross; a question left open looks the same as a no.
  const rows = content.classes.map((line) => [
    ...[textFrom(line.nom), textFrom(line.niveau), reportNumberText(line.effectif, final)],
    ...[line.jumelee, line.double_vacation, line.double_flux].map((value) => (value === true ? 'X' : '')),
  ]);
  return [
    'B3. Profil des classes (J : jumelée ; DV : double vacation ; DF : double flux)',
    {
      header: ['CLASSE', 'NIVEAU', 'EFFECTIF', 'J', 'DV', 'DF'],
      widths: [2.2, 1, 1, 0.6, 0.6, 0.6],
      rows: rows.length > 0 ? rows : [[missingText(final), '', '', '', '', '']],
      centred: true,
    },
  ];
}

function school({ content: { ecole, fonctionnement }, final }: Given): ReportSection {
  return {
    title: "C. RENSEIGNEMENTS SUR L'ÉCOLE",
    elements: [
      'C1. Infrastructures et installations',
      rubricsOf(ecole, ['date_ouverture', 'electricite', 'cloture', 'point_eau', 'espace_jeux', 'telephone'], final),
      'C2. Locaux',
      rubricsOf(ecole, ['nb_classes', 'nb_bureaux_direction', 'nb_logements', 'nb_toilettes'], final),
      'C3. Mobilier scolaire',
      rubricsOf(ecole, ['tables_bancs', 'bureaux_maitres', 'chaises_visiteurs', 'armoires', 'tableaux'], final),
      'C4. Activités et fonctionnement',
      rubricsOf(fonctionnement, ['gardien', 'cantine', 'rationnaires', 'repas_servis', 'jours_fonctionnement'], final),
      lineOf(fonctionnement, 'cooperative', final),
    ],
  };
}

function activities({ content: { fonctionnement }, final }: Given): ReportSection {
  // While the report is open, each of these is printed even if empty, so that the gap shows. In a
  // final report the empty ones disappear.
  const texts = [
    ...['raisons_mi_temps', 'classes_double_vacation', 'remarques', 'evenements'],
    ...['activites_extraordinaires', 'activites_sportives', 'autres_activites'],
  ] as const;
  return {
    title: 'D. FONCTIONNEMENT PÉDAGOGIQUE ET ACTIVITÉS DU MOIS',
    elements: [
      rubricsOf(
        fonctionnement,
        ['classes_autorisees', 'classes_fonctionnement', 'plein_temps', 'mi_temps', 'double_vacation'],
        final,
      ),
      ...texts.filter((key) => !final || fonctionnement[key] !== '').map((key) => lineOf(fonctionnement, key, final)),
    ],
  };
}

/**
 * `final` plays no part here: an empty category is an answer, that nothing is needed, and not a
 * gap to fill.
 */
function needs({ content: { besoins } }: Given): ReportSection {
  return {
    title: "E. BESOINS DE L'ÉCOLE",
    elements: needCategories.flatMap((category) => {
      // A quantity that `isCount` does not accept leaves its cell blank, and the need is still
      // listed.
      const rows = besoins[category].map(({ nature, quantite, observations }) => [
        textFrom(nature),
        isCount(quantite) ? String(quantite) : '',
        textFrom(observations),
      ]);
      return [
        reportFieldLabels[category],
        {
          header: ['NATURE DU BESOIN', 'QUANTITÉ', 'OBSERVATIONS'],
          widths: [3, 1, 2.4],
          rows: rows.length > 0 ? rows : [['Aucun besoin signalé', '', '']],
        },
      ];
    }),
  };
}

/**
 * Unlike the texts of section D, all four lines stay in a final report, even when they are empty.
 */
const conclusion = ({ content, final }: Given): ReportSection => ({
  title: 'F. CONCLUSION ET OBSERVATIONS',
  elements: (['bilan', 'difficultes', 'mesures', 'suggestions'] as const).map((key) =>
    lineOf(content.conclusion, key, final),
  ),
});
