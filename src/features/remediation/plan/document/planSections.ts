/*
 * Builds the blocks that both page layouts have in common: the box that tells which week, school,
 * class and teacher the plan is for, and the sections with pupils, group changes and materials.
 * Both take their data from the same WeekPlanDocument and their letters from the style handed in.
 * A section with nothing to say is left out with its title, whereas a fact without a value keeps
 * its label in the box.
 */
import { monthAndYear } from '../../../../core/days';
import { capitalizeFirst } from '../../../../core/names';
import { box, column, mm, row, space, table, withNext, wrapped, type Node } from '../../../../documents/pdf';
import { planPeriod } from '../planTexts';
import type { PlanStyle } from './planStyle';
import type { WeekPlanDocument } from './buildSessionPlanPdf';

/** Which week it is, of which class. */
export function informationBox({ plan, header }: WeekPlanDocument, { words, frame }: PlanStyle): Node {
  const { school, iep, className, schoolYear, teacher, schoolWeek } = header;
  // The first day gives the month, so a week that runs into the next month is named after the one
  // it starts in.
  const date = plan.days[0]?.date;
  const facts = [
    ['MOIS', date ? capitalizeFirst(monthAndYear(date)) : ''],
    ['SEMAINE', joined(schoolWeek === undefined ? '' : `n° ${schoolWeek}`, planPeriod(plan.days))],
    ['IEP', iep],
    ['ÉCOLE', school],
    ['CLASSE', joined(className, schoolYear)],
    ['ENSEIGNANT', teacher],
  ] as const;
  return box(
    { w: mm(82), pad: 5, border: frame },
    column(
      facts.map(([label, value]) =>
        box(
          { pad: [1.5, 0] },
          row([words(`${label} :`, { face: 'medium', size: 9 }), box({ w: 'fill' }, words(value, { size: 9 }))], {
            gap: 2.5,
          }),
        ),
      ),
    ),
  );
}
/**
 * Empty parts go before the join: without a school week only the period is left, with no separator
 * in front.
 */
const joined = (...texts: string[]): string => texts.filter(Boolean).join(' · ');

/** What the teacher prepares: the pupils and the material. */
export function sections({ plan, groups, changes }: WeekPlanDocument, style: PlanStyle): Node[] {
  const { words, cell, line } = style;
  // withNext binds the title to the block after it, so that it does not end a page alone.
  const title = (content: string) => [space(8), withNext(words(content, { face: 'medium', size: 10 }))];
  return [
    ...(groups.length > 0
      ? [
          ...title('ÉLÈVES PAR GROUPE'),
          space(3),
          table({
            columns: [mm(50), { flex: 1 }],
            lines: { outer: line, inner: line },
            rows: groups.map(({ name, pupils }) => ({
              cells: [
                cell(`${name} (${pupils.length})`, { face: 'medium' }),
                cell(pupils.join(', ') || 'Aucun élève affecté.'),
              ],
            })),
          }),
        ]
      : []),
    ...(plan.hasEvaluation || plan.hasControl || changes.length > 0
      ? [
          ...title('CHANGEMENTS DE GROUPE PROPOSÉS'),
          words(changes.length > 0 ? proposed : toBeEvaluated, { face: 'italic' }),
          ...changes.map((change) => words(`• ${change}`)),
        ]
      : []),
    ...(plan.materials.length > 0
      ? [
          ...title('MATÉRIEL À PRÉPARER CETTE SEMAINE'),
          space(3),
          wrapped(
            plan.materials.map((item) => row([tick, space(4), words(item)], { cross: 'center' })),
            { x: 14, y: 4 },
          ),
        ]
      : []),
  ];
}

const proposed = "D'après les derniers niveaux ASER saisis (la décision reste celle de l'enseignant) :";
/**
 * Printed when the week has an evaluation or a control but no change is proposed, which is also
 * the case when the recorded levels all match the groups.
 */
const toBeEvaluated =
  "Semaine d'évaluation : saisissez les évaluations ASER ; les élèves dont le niveau ne correspond plus à leur groupe apparaîtront ici. La décision reste celle de l'enseignant.";
/**
 * Drawn as a box, so the font needs no glyph for it.
 */
const tick = box({ w: 7, h: 7, border: { width: 0.7, colour: '#000000' } });
