import type { App } from '../../app';
import { monthAndYear } from '../../core/days';
import { withDe } from '../../core/frenchWords';
import { directorStatus, isAccessRefusal, type Direction } from '../direction';
import { monthlyReports } from './store/directorReportStore';

/** Sends what the phone still holds. Nobody waits for it: what fails is sent with the next opening. */
export async function sendPendingReports(app: App, direction: Direction): Promise<void> {
  try {
    await (await app.service(monthlyReports)(direction)).sendPendingReports();
  } catch (failure) {
    console.warn(failure);
  }
}

/**
 * Sends the reports that wait on this phone, and names those that could not leave. Those of a closed school are not among
 * them: nobody can send them now, and they stay here until it is open again.
 */
export async function sendAndNameReports(app: App): Promise<string[]> {
  const { directeur } = (await app.service(directorStatus).keptState())?.data ?? {};
  if (!directeur) return [];
  const reports = await app.service(monthlyReports)(directeur);
  try {
    await reports.sendPendingReports();
  } catch (failure) {
    if (isAccessRefusal(failure)) return [];
  }
  return reports.unsentMonths().map((month) => `rapport mensuel ${withDe(monthAndYear(month))}`);
}
