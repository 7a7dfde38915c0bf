/*
 * Lays out the plan of a level group: the title, a box with week, level and objectives, the table
 * of days, then after a page break the information box and the preparation sections. The table of
 * days has two columns, and the second holds a nested table, so that the header and the days share
 * the same inner widths. The caller tries several letter sizes and asks on which page the
 * 'preparation' probe falls: page 2 means that all the days fitted on the first sheet.
 */
import { formatShortDate } from '../../../../core/days';
import {
  box,
  column,
  flex,
  mm,
  pageBreak,
  probe,
  row,
  space,
  table,
  type Node,
  type TableOptions,
} from '../../../../documents/pdf';
import type { PlanRow } from '../planRow';
import { dashedText, dashedMaterials, planBandTitle, planPeriod } from '../planTexts';
import { informationBox, sections } from './planSections';
import type { PlanStyle } from './planStyle';
import type { WeekPlanDocument } from './buildSessionPlanPdf';

/** For a level group of the school: the week on a sheet to hang up, in letters of `size`, then what the teacher prepares. */
export function levelGroupPages(document: WeekPlanDocument, style: PlanStyle, level: string, size: number): Node[] {
  const { plan } = document;
  const { words, cell, strong, light, line, frame } = style;
  // Only the first objective is printed; with an empty list the label stays and its text is empty.
  const [objective] = plan.objectives;
  // This `size` hides the one of the function: titles keep their fixed sizes, and only the day
  // rows follow the letters that the caller tries.
  const centred = (content: string, face: 'medium' | 'italic', size: number) =>
    words(content, { face, size, align: 'center' });
  const heading = (content: string) => cell(content, { face: 'medium', size: 11, align: 'center', oneLine: true });
  // In an ordinary week the last entry is false, and filter(Boolean) drops it before the join.
  const week = [`Semaine ${plan.week}`, planPeriod(plan.days), plan.hasEvaluation && "· SEMAINE D'ÉVALUATION"];
  return [
    column(
      [box({ pad: [3, 30], fill: strong, border: frame }, words(planBandTitle(plan), { face: 'medium', size: 12 }))],
      { cross: 'center' },
    ),
    space(4),
    box(
      { w: 'fill', pad: [5, 8], border: frame, radius: 6 },
      column([
        centred(week.filter(Boolean).join(' '), 'medium', 11.5),
        centred(`Niveau : ${level}`, 'medium', 11.5),
        centred(`Objectif : ${objective?.weekObjective ?? ''}`, 'medium', 13),
        ...(objective?.monthObjective ? [centred(`Objectif du mois : ${objective.monthObjective}`, 'italic', 9)] : []),
      ]),
    ),
    space(6),
    table({
      columns: [mm(26), { flex: 1 }],
      lines: { outer: line, inner: line },
      header: {
        cells: [heading('DATES'), innerTable([['OBJECTIFS', 'ACTIVITÉS', 'MATÉRIEL', 'DURÉE'].map(heading)], style)],
        fill: strong,
      },
      rows: plan.days.flatMap(({ name, date, rows }, index) => {
        const kept = rows.filter(({ removed }) => !removed);
        // A day with no line left gives no row, yet `index` still counts it: with the second of
        // three days empty, the first and third are both filled.
        if (kept.length === 0) return [];
        const day = cell(`${name}\n${formatShortDate(date)}`, { face: 'medium', size });
        return [{ cells: [day, levelGroupDayRows(kept, style, size)], ...(index % 2 === 0 && { fill: light }) }];
      }),
    }),
    pageBreak,
    probe(
      'preparation',
      row([
        flex(1, words(`PLAN DE SESSION · ${level} · semaine ${plan.week} : préparation`, { face: 'medium', size: 12 })),
        space(8),
        informationBox(document, style),
      ]),
    ),
    ...sections(document, style),
  ];
}

/**
 * The three shares add up to 8.4, so the objectives take 3.2 / 8.4, about 38 % of the width that
 * the fixed 15 mm leave.
 */
const columns: TableOptions['columns'] = [...[3.2, 2.6, 2.6].map((share) => ({ flex: share })), mm(15)];
/**
 * No outer lines, since the table around it already draws those of the cell.
 */
const innerTable = (rows: readonly (readonly Node[])[], { line }: PlanStyle): Node =>
  table({ columns, lines: { inner: line }, rows: rows.map((cells) => ({ cells })) });

const levelGroupDayRows = (rows: readonly PlanRow[], style: PlanStyle, size: number): Node =>
  innerTable(
    rows.map(({ objectif, activites, materiel, duree }) => [
      style.cell(dashedText(objectif), { size }),
      style.cell(dashedText(activites), { size, face: 'medium' }),
      style.cell(dashedMaterials(materiel), { size }),
      style.cell(`${duree}'`, { size, face: 'medium', align: 'center' }),
    ]),
    style,
  );
