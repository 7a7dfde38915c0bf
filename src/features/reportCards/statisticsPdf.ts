/*
 * Builds the one-page statistics of a class: an official head, a table of indicators, a table of
 * class averages by evaluation, and a closing line with the date and the teacher's place.
 * `indicators` and `evolution` turn the figures into pairs of texts, and `grid` draws both tables
 * from such pairs. The typeset is loaded first because every text on the page is made with it.
 */
import type { ClassStatistics } from '../../core/classResults';
import type { Day } from '../../core/clock';
import { formatShortDate } from '../../core/days';
import type { PdfContent, Workshop } from '../../documents/builder';
import { A4, box, column, flex, row, singlePage, space, table, type Node } from '../../documents/pdf';
import { loadTypeset, type Typeset } from './frame/typesetting';
import { formatDecimalComma } from './resultTexts';

export interface StatisticsDocument {
  /**
   * Printed in capitals at the top left with `iepp` and `schoolName`; a blank one of the three
   * takes up no line.
   */
  readonly drena: string;
  readonly iepp: string;
  readonly schoolName: string;
  readonly className: string;
  readonly schoolYear: string;
  /**
   * May be blank: the teacher's line is then left out, and the author in the PDF's properties is
   * empty.
   */
  readonly teacher: string;
  /** Averages are out of it. */
  readonly base: number;
  readonly statistics: ClassStatistics;
  readonly today: Day;
  /** Since when another phone may have changed marks. */
  readonly marksFrom?: string;
}

/** "STATISTIQUES DE LA CLASSE", as the administration wants it. */
export async function buildClassStatisticsPdf(data: StatisticsDocument, workshop: Workshop): Promise<PdfContent> {
  const set = await loadTypeset(workshop);
  const { className, schoolYear, teacher, base, today, marksFrom } = data;
  // The flexible space before the last row takes up what height the tables leave, which pushes
  // that row to the foot of the page. The 40 points after it stay free under the teacher's title.
  const content = column(
    [
      officialHead(set, data),
      space(18),
      box(
        { border: { width: 1.4, colour: black }, pad: [8, 6], align: [0, 0], w: 'fill' },
        set('STATISTIQUES DE LA CLASSE', 15, { bold: true, colour: black }),
      ),
      space(10),
      set(`Classe : ${className}     Année scolaire : ${schoolYear}`, 11, { bold: true, colour: black }),
      ...(teacher.trim() ? [set(`Enseignant(e) : ${teacher.trim().toUpperCase()}`, 10, { colour: black })] : []),
      space(14),
      grid(set, ['Indicateur', 'Valeur'], indicators(data)),
      space(16),
      set(`Évolution des moyennes de classe (sur ${base})`, 11, { bold: true, colour: black }),
      space(6),
      grid(set, ['Évaluation', 'Moyenne de la classe'], evolution(data)),
      flex(1),
      row(
        [
          set(
            `Document établi le ${formatShortDate(today)}${marksFrom ? `, notes reçues du serveur le ${marksFrom}` : ''}`,
            8.5,
            { colour: '#616161' },
          ),
          set("L'enseignant(e)", 10, { bold: true, colour: black }),
        ],
        { main: 'between', cross: 'center' },
      ),
      space(40),
    ],
    { cross: 'stretch' },
  );
  return {
    layouts: [singlePage({ format: { ...A4, margin: [36, 40] }, content })],
    info: { title: `Statistiques de la classe ${className}`, author: teacher.trim() },
  };
}

/**
 * Stands below the function that reads it, which works because that function runs only once the
 * module has been loaded.
 */
const black = '#000000';

function officialHead(set: Typeset, { drena, iepp, schoolName }: StatisticsDocument): Node {
  const style = { bold: true, colour: black, wrap: true } as const;
  // Filtered before it is laid out, so that a blank name leaves no gap between the other two.
  const left = [drena, iepp, schoolName].filter((text) => text.trim());
  return row([
    flex(1, column(left.map((text) => set(text.trim().toUpperCase(), 8.5, style)))),
    space(20),
    column(
      [
        set("RÉPUBLIQUE DE CÔTE D'IVOIRE", 8.5, { bold: true, colour: black }),
        set('Union - Discipline - Travail', 8, { colour: black }),
      ],
      { cross: 'center' },
    ),
  ]);
}

type Pair = readonly [name: string, value: string];

export function indicators({ statistics, base }: Pick<StatisticsDocument, 'statistics' | 'base'>): readonly Pair[] {
  const { effectif, effectif_avec_moyenne: computable, a_recalculer, moyenne_generale, meilleure_note } = statistics;
  // The flag wins over the value: while averages are to be recalculated, even a number that is
  // present is withheld. Without the flag, a missing number gives a dash and not a zero.
  const average = (value: number | null) =>
    a_recalculer ? 'À recalculer' : typeof value === 'number' ? `${formatDecimalComma(value)} / ${base}` : '–';
  // For 43 pupils of 45 this is 95.6, printed as ` (96 %)`. An empty class gets no percentage, as
  // it would divide by zero.
  const share = effectif >= 1 ? ` (${Math.round(((computable ?? 0) / effectif) * 100)} %)` : '';
  return [
    ['Effectif de la classe', String(effectif ?? 0)],
    ['Moyenne générale de la classe', average(moyenne_generale)],
    ['Meilleure moyenne', average(meilleure_note)],
    [
      'Élèves ayant une moyenne calculable',
      typeof computable === 'number' ? `${computable} sur ${effectif ?? 0}${share}` : '–',
    ],
  ];
}

/**
 * Here a number wins over the status, unlike in `indicators`: `À recalculer` appears only where
 * there is no value. Without any evolution the table has its header alone.
 */
const evolution = ({ statistics, base }: StatisticsDocument): readonly Pair[] =>
  Object.entries(statistics.evolution_par_evaluation ?? {}).map(([name, { valeur, statut }]) => [
    name,
    typeof valeur === 'number'
      ? `${formatDecimalComma(valeur)} / ${base}`
      : statut === 'A_RECALCULER'
        ? 'À recalculer'
        : 'Non renseigné',
  ]);

function grid(set: Typeset, header: Pair, rows: readonly Pair[]): Node {
  const line = { width: 0.6, colour: black };
  // The name stands at the left and the value in the middle, in the header as in the rows, so
  // titles line up with what is below them.
  const cells = (pair: Pair, bold: boolean) =>
    pair.map((content, index) =>
      box({ pad: [5, 6], align: [index === 0 ? -1 : 0, 0] }, set(content, 10, { bold, colour: black })),
    );
  return table({
    columns: [{ flex: 3 }, { flex: 2 }],
    lines: { outer: line, inner: line },
    header: { fill: '#EDEDED', cells: cells(header, true) },
    rows: rows.map((pair) => ({ cells: cells(pair, false) })),
  });
}
