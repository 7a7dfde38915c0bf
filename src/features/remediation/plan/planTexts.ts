import { formatShortDate } from '../../../core/days';
import type { PlanDay, WeeklySessionPlan } from './weekPlan';
import { splitMaterials } from './planRow';

/** `-Lire les syllabes`, as the printed plan begins each text; nothing for a blank one. */
export const dashedText = (text: string): string => (text.trim() ? `-${text.trim()}` : '');
/** One below the other. */
export const dashedMaterials = (material: string): string => splitMaterials(material).map(dashedText).join('\n');

export const planBandTitle = ({ discipline }: Pick<WeeklySessionPlan, 'discipline'>): string =>
  `PLAN DE SESSION EN ${discipline === 'mathematiques' ? 'MATHÉMATIQUES' : 'LECTURE'}`;

/** `du 02/11/26 au 06/11/26`; nothing without days. */
export function planPeriod(days: readonly Pick<PlanDay, 'date'>[]): string {
  const [first, last] = [days[0], days.at(-1)];
  return first && last ? `du ${formatShortDate(first.date)} au ${formatShortDate(last.date)}` : '';
}

/** `N1 · Lettres et syllabes`, of the group's full label. */
export const levelOfGroup = (label: string): string => label.replace('Groupe de niveau ', '');
