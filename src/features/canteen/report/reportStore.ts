import type { App } from '../../../app';
import { readJsonMap } from '../../../data/json';
import { replaceText } from '../../../data/keptObject';
import type { CanteenMonthlyReport } from './canteenReport';
import { newCanteenReport, type IsDayOff } from './months';
import { canteenReportFromJson, canteenReportToJson } from './storedReport';

const key = 'cantine_rapport_v1';

export const notKept = 'Enregistrement impossible. Réessayez.';

/** The report that this phone keeps, or a new one for this month; a new one is kept at its first change. */
export function loadCanteenReport(app: App, isDayOff?: IsDayOff): CanteenMonthlyReport {
  const { preferences, clock } = app.platform;
  return canteenReportFromJson(readJsonMap(preferences.getText(key))) ?? newCanteenReport(clock.today(), isDayOff);
}

export const keepsCanteenReport = ({ platform }: App): boolean => platform.preferences.getText(key) !== undefined;

/** Whether the phone has taken it. A text that could not be read is set aside before anything is written over it. */
export const saveCanteenReport = ({ platform }: App, report: CanteenMonthlyReport): Promise<boolean> =>
  replaceText(platform.preferences, key, JSON.stringify(canteenReportToJson(report)), (text) =>
    canteenReportFromJson(readJsonMap(text)),
  );

/** The same for a change that is given up where the phone refuses it: what was kept before is read again. */
export async function replaceCanteenReport(app: App, report: CanteenMonthlyReport): Promise<boolean> {
  const { preferences } = app.platform;
  const before = preferences.getText(key);
  if (await saveCanteenReport(app, report)) return true;
  if (preferences.getText(key) !== before)
    void (before === undefined ? preferences.remove(key) : preferences.setText(key, before));
  return false;
}
