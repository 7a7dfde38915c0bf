import type { App } from '../../app';
import type { Direction } from '../direction';
import { monthlyReports } from './store/directorReportStore';

/** Sends what the phone still holds. Nobody waits for it: what fails is sent with the next opening. */
export async function sendPendingReports(app: App, direction: Direction): Promise<void> {
  try {
    await (await app.service(monthlyReports)(direction)).sendPendingReports();
  } catch (failure) {
    console.warn(failure);
  }
}
