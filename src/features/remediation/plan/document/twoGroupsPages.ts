/*
 * Lays out the plan of a class in two groups: the heading beside the information box, the
 * objectives with a row for each group, the table of sessions, then the shared preparation
 * sections. The rows of all days are put end to end in one table, so they share its columns. No
 * page break is forced, and the content runs on over as many pages as it needs.
 */
import { shortDayMonth } from '../../../../core/days';
import {
  column,
  flex,
  mm,
  row,
  space,
  table,
  type Node,
  type TableOptions,
  type TableRow,
} from '../../../../documents/pdf';
import type { PlanDay } from '../weekPlan';
import { informationBox, sections } from './planSections';
import type { PlanStyle } from './planStyle';
import type { WeekPlanDocument } from './buildSessionPlanPdf';

/** For a class that its own teacher takes in two groups. */
export function twoGroupsPages(document: WeekPlanDocument, style: PlanStyle, title: string): Node[] {
  const { plan } = document;
  const { words, cell, strong, line, grey } = style;
  const lines = { outer: line, inner: line };
  const heading = (titles: readonly string[], align?: 'center') => ({
    cells: titles.map((each) => cell(each, { face: 'medium', ...(align && { align }) })),
    fill: strong,
  });
  return [
    row([
      flex(
        1,
        column([
          words("RÉPUBLIQUE DE CÔTE D'IVOIRE", { face: 'medium', size: 8 }),
          words("Ministère de l'Éducation nationale, de l'Alphabétisation et de l'Enseignement technique", {
            size: 7.5,
          }),
          space(6),
          words(title, { face: 'medium', size: 15 }),
          words(
            `Remédiation PNAPAS · semaine ${plan.week} sur 27${plan.hasEvaluation ? " · SEMAINE D'ÉVALUATION" : ''}`,
            { size: 9.5, colour: grey },
          ),
        ]),
      ),
      space(8),
      informationBox(document, style),
    ]),
    space(6),
    table({
      columns: [{ flex: 1.1 }, { flex: 2 }, { flex: 2 }],
      lines,
      header: heading(['GROUPE DE NIVEAU', 'OBJECTIF DU MOIS', 'OBJECTIF DE LA SEMAINE']),
      rows: plan.objectives.map(({ groupLabel, monthObjective, weekObjective }) => ({
        cells: [cell(groupLabel, { face: 'medium' }), cell(monthObjective), cell(weekObjective)],
      })),
    }),
    space(6),
    table({
      columns,
      lines,
      header: heading(columnTitles, 'center'),
      rows: plan.days.flatMap((day) => dayRows(day, style)),
    }),
    ...sections(document, style),
  ];
}

/**
 * Titles, `columns` and the cells made by dayRows go by position: all three must keep the same
 * seven places.
 */
const columnTitles = ['DATE', 'GROUPE DE NIVEAU', 'OBJECTIFS', 'ACTIVITÉS', 'ORGANISATION', 'MATÉRIEL', 'DURÉE'];
/**
 * The fixed columns take 22 + 33 + 14 = 69 mm. With 8 mm margins an A4 landscape sheet leaves
 * about 212 mm for shares of 9.2 in all, so the objectives get about 69 mm.
 */
const columns: TableOptions['columns'] = [
  ...[mm(22), mm(33)],
  ...[3, 2.2, 2, 2].map((share) => ({ flex: share })),
  mm(14),
];

/**
 * A day whose lines are all taken out gives no row, so its date is not printed either.
 */
function dayRows({ name, date, rows }: PlanDay, { cell, light }: PlanStyle): TableRow[] {
  const kept = rows.filter(({ removed }) => !removed);
  const label = `${name.toUpperCase()}\n${shortDayMonth(date)}`;
  // The index counts the kept lines only, so the date moves to the next line when the first is
  // taken out. Three kept lines get withNext true, true, false: the day holds together, and a page
  // may end after it.
  return kept.map((row, index) => ({
    cells: [
      cell(index === 0 ? label : '', { face: 'medium' }),
      cell(row.levels ? `${row.label}\n(${row.levels})` : row.label, { face: 'medium' }),
      ...[row.objectif, row.activites, row.organisation, row.materiel].map((words) => cell(words)),
      cell(`${row.duree} min`, { face: 'medium', align: 'center' }),
    ],
    ...(row.common && { fill: light }),
    withNext: index < kept.length - 1, // its date stands in the first line only
  }));
}
