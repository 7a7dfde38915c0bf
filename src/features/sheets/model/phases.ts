import { cellText, foldSheetText } from './cellText';
import type { PartNumeral, ProcedureRow } from './sheet';

export const defaultPartTitles: Readonly<Record<PartNumeral, string>> = {
  I: 'I. Présentation',
  II: 'II. Développement',
  III: 'III. Évaluation',
};

/** The part of a lesson to which a phase such as `II- Développement : Étape 2 - je fais` belongs. */
export function phaseNumeral(phase: unknown): PartNumeral {
  const whole = foldSheetText(cellText(phase)).trim();
  const name = whole.split(':', 1)[0]!.trim();
  if (name.startsWith('iii') || name.includes('evaluation')) return 'III';
  if (name.startsWith('ii')) return 'II';
  if (/^i([-. ]|$)/.test(name) || isPresentation(name)) return 'I';
  if (whole.includes('evaluation')) return 'III';
  return whole === '' || isPresentation(whole) ? 'I' : 'II';
}

const isPresentation = (text: string): boolean => /pre-?requis/.test(text) || text.startsWith('presentation');

/** What a phase says after its first colon: the step, and in some models who acts. */
export function stepTextOf(row: ProcedureRow): string {
  const phase = cellText(row['phase']);
  const colon = phase.indexOf(':');
  return phase.slice(colon + 1).trim();
}

export interface StepLabel {
  /** Nothing where the text only says who acts. */
  readonly step: string | undefined;
  readonly role: string | undefined;
}

export function splitRoleFromStepLabel(text: string): StepLabel {
  const folded = foldSheetText(text);
  for (const role of ['je fais', 'tu fais', 'nous faisons']) {
    if (folded === role) return { step: undefined, role: text };
    if (folded.endsWith(` - ${role}`))
      return {
        step: text.slice(0, -role.length - 3).trim() || undefined,
        role: text.slice(-role.length),
      };
  }
  return folded.startsWith('etape') ? { step: text, role: undefined } : { step: undefined, role: text };
}
