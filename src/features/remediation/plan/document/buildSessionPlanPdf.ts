import { A4_LANDSCAPE, box, flex, flow, mm, row, space, text, type Layout, type Node } from '../../../../documents/pdf';
import type { PdfContent, Workshop } from '../../../../documents/builder';
import { levelOfGroup, planBandTitle } from '../planTexts';
import type { WeeklySessionPlan } from '../weekPlan';
import { levelGroupPages } from './levelGroupPages';
import { planStyle } from './planStyle';
import { twoGroupsPages } from './twoGroupsPages';

export interface WeekPlanDocument {
  readonly plan: WeeklySessionPlan;
  readonly header: {
    readonly school: string;
    readonly iep: string;
    readonly className: string;
    readonly schoolYear: string;
    readonly teacher: string;
    readonly schoolWeek: number | undefined;
  };
  readonly groups: readonly GroupPupils[];
  /** Pupils whose last evaluation belongs to another group: a sentence each. */
  readonly changes: readonly string[];
}
export interface GroupPupils {
  readonly name: string;
  readonly pupils: readonly string[];
}

/** The plan of a week on paper, for the class of one teacher or for a level group of the school. */
export async function buildSessionPlanPdf(document: WeekPlanDocument, { face }: Workshop): Promise<PdfContent> {
  const { plan, header } = document;
  const [regular, medium, italic] = await Promise.all([face('Lora-Regular'), face('Lora-Medium'), face('Lora-Italic')]);
  const style = planStyle({ regular, medium, italic }, plan.discipline);
  const level = levelOfGroup(plan.objectives[0]?.groupLabel ?? '');
  const title = `${planBandTitle(plan)}${plan.levelGroup ? ` · GROUPE DE NIVEAU ${level.toUpperCase()}` : ''}`;
  const week = `semaine ${plan.week}/27 de la progression${plan.theme && ` · « ${plan.theme} »`}`;
  // Below its last line it would begin another page.
  const provenance = `Provenance : guide de remédiation CE-CM (PNAPAS). ${plan.notice}`;
  const foot = plan.levelGroup ? provenance : `Remédiation PNAPAS · ${week} · ${provenance}`;
  const small = { face: regular, size: 7, colour: style.grey };
  const laidOut = (body: readonly Node[]) =>
    flow({
      format: { ...A4_LANDSCAPE, margin: mm(8) },
      body,
      footer: ({ page, pages }): Node =>
        box(
          { pad: [4, 0, 0, 0] },
          row([flex(1, text(foot, small, { wrap: true, maxLines: 2 })), space(8), text(`${page}/${pages}`, small)]),
        ),
    });
  const layout = plan.levelGroup
    ? onOneSheet((letters) => laidOut(levelGroupPages(document, style, level, letters)))
    : laidOut(twoGroupsPages(document, style, title));
  const subject = [header.school, header.className, header.teacher].filter(Boolean).join(' · ');
  return { layouts: [layout], info: { title, creator: 'Marelune', subject } };
}

/** The week hangs on a wall: smaller letters rather than a last day alone on a second sheet. */
function onOneSheet(layOut: (letters: number) => Layout): Layout {
  for (const letters of [10.5, 10, 9.5, 9, 8.5]) {
    const layout = layOut(letters);
    if (layout.pageOf('preparation') === 2) return layout;
  }
  return layOut(10.5);
}
