/*
 * Fills one month with its class days and gives 190 diners to each but the Mondays, which stay
 * closed. Only deliveries are entered, so the opening stock is empty. Because the month is marked
 * as the example, `openCanteenMonth` replaces it with a real one.
 */
import type { CanteenMonthlyReport } from './canteenReport';
import { defaultHeader, defaultParameters, emptyCanteenMonth, emptyCanteenStock } from './canteenReport';
import { generateSchoolDays } from './months';
import { weekday } from '../../../core/days';

export const exampleMonth = '2026-11';

/** A month of a canteen that serves 190 pupils, closed on Mondays. */
export const exampleCanteenReport = (): CanteenMonthlyReport => ({
  header: defaultHeader,
  parameters: defaultParameters,
  months: {
    [exampleMonth]: {
      ...emptyCanteenMonth,
      jours: generateSchoolDays(exampleMonth).map(({ date }) => ({ date, t: weekday(date) === 1 ? null : 190 })),
      s3: {
        ...emptyCanteenStock,
        riz: { u: 50, emb: 'Sac', total: 855 },
        huile: { u: 25, emb: 'Bidon', total: 57 },
        poisson: { u: 6.25, emb: 'Carton', total: 23 },
        pc: { u: 50, emb: 'Sac', total: 87 },
      },
      recu: 'octobre',
      exemple: true,
    },
  },
  current: exampleMonth,
});
