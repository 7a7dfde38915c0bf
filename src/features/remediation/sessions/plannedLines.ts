import { applyDocumentaryCorrections, findGuideActivity } from '../guides/activities';
import type { GuideCorrection, GuideRow, PnapasGuide } from '../guides/guide';
import type { LineEdit, PlanEdits } from './planEdits';

export interface PlannedLine {
  readonly line: GuideRow;
  readonly edit: LineEdit;
}

/** The guide's lines that the teacher has left in the session, each with what was changed. */
export const plannedLines = (lines: readonly GuideRow[], { lignes }: PlanEdits): readonly PlannedLine[] =>
  lines.map((line) => ({ line, edit: lignes[line.role] ?? {} })).filter(({ edit }) => !edit.retiree);

/** How activities go, with what is known to be wrong mended; gathers what was mended in the sheet. */
export class MendedActivities {
  readonly applied: GuideCorrection[] = [];
  constructor(private readonly guide: PnapasGuide) {}

  stepsOf(activityId: string): string {
    const steps = findGuideActivity(this.guide, activityId)?.deroulement ?? [];
    const written = steps.map(({ texte }) => texte.trim()).join('\n');
    const { text, applied } = applyDocumentaryCorrections(this.guide, activityId, 'texte_integral', written);
    this.applied.push(...applied);
    return text;
  }
}
