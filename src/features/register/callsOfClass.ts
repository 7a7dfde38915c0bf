import type { ClassWork } from '../../classWork';
import { counted } from '../../core/numbers';
import { readRegister } from '../calendar';
import { activeClassOf } from '../schools';
import { passCallsOn } from './passCallsOn';

export const callsOfClass: ClassWork = {
  async noted(app, entry) {
    const days = (await readRegister(app, activeClassOf(entry)))?.calls.size ?? 0;
    return days > 0 ? counted(days, "jour d'appel", "jours d'appel") : undefined;
  },
  /** Days without one of their pupils say nothing of the class that stays. */
  passOn: async (app, from, to, pairs) =>
    pairs.size > 0 ? passCallsOn(app, activeClassOf(from), activeClassOf(to), pairs) : undefined,
};
