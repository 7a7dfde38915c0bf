/*
 * Sets up a director's phone against a test backend and supplies reports for it.
 * `directorWithReports` gives the running services and the backend behind them; `filledReport`
 * makes content that `writeElsewhere` can put straight into the backend's data, past the phone.
 * Tests can so let both sides hold different states of the same month.
 */
import type { Backend } from '../backend/backend';
import type { MonthlyReport } from '../backend/data/direction';
import { directorStatus } from '../src/features/direction';
import { defaultReportContent, type MonthlyReportContent } from '../src/features/monthlyReport/content/reportContent';
import { monthlyReports } from '../src/features/monthlyReport/store/directorReportStore';
import { keepDirection } from '../backend/sample/sampleDirection';
import { firstAccount } from '../backend/sample/sampleSchool';
import { startServices } from './startServices';
import { testBackend } from './testBackend';

/**
 * `filledReport` takes this month by default and `writeElsewhere` always does, so both speak of
 * the same report.
 */
export const reportedMonth = '2026-10';

/** A director's phone with the reports of its school. */
export async function directorWithReports() {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  const status = app.service(directorStatus);
  await status.load(); // makes the phone known to the backend
  // Comes after the first load, as it needs an account in the backend's data.
  const school = keepDirection(backend.data, firstAccount(backend.data));
  // The status is loaded again because the direction was added after the first load; `directeur`
  // is read from this second answer.
  const { data } = (await status.load())!;
  const store = await app.service(monthlyReports)(data.directeur!);
  return { app, phone, backend, school, status, store, direction: data.directeur! };
}

/** A report that lacks nothing. */
export function filledReport(bilan = 'Mois calme.', month = reportedMonth): MonthlyReportContent {
  const identity = { drena: 'ABIDJAN 1', iepp: 'COCODY', etablissement: 'EPP Cocody 3', directeur: 'KOUASSI Aya' };
  const content = defaultReportContent(month, identity);
  // Every line of the headcount gets these same numbers, so a total over the lines is a multiple
  // of them: two lines give 40 boys and 44 girls.
  const counts = { garcons: 20, filles: 22, redoublants: 3, abandons: 0 };
  return {
    ...content,
    effectifs: { ...content.effectifs, lignes: content.effectifs.lignes.map((line) => ({ ...line, ...counts })) },
    personnel: { lignes: [{ nom: 'KONAN Yao', sexe: 'M', statut: 'titulaire', matricule: '123456A' }], mouvements: '' },
    conclusion: { ...content.conclusion, bilan },
  };
}

/** The same director writes the month's report on another phone. */
export function writeElsewhere(
  { data }: Pick<Backend, 'data'>,
  contenu: MonthlyReportContent,
  statut: MonthlyReport['statut'] = 'BROUILLON',
): MonthlyReport {
  const etablissement_id = data.establishments.all()[0]!.id;
  // Found by month alone. Where there is one, its id and version are kept, so that it is replaced
  // and not doubled.
  const [current] = data.monthlyReports.where(({ mois }) => mois === reportedMonth);
  const le = '2026-10-30T18:00:00.000Z';
  // The revision goes one up: 2 becomes 3, and a first report gets 1. A phone that loaded the
  // report earlier is then behind.
  const report: MonthlyReport = {
    ...{ id: current?.id ?? 'elsewhere', etablissement_id, mois: reportedMonth, version: current?.version ?? 1 },
    ...{ revision: (current?.revision ?? 0) + 1, statut, contenu, modifie_le: le },
    ...{ finalise_le: statut === 'FINALISE' ? le : null, motif_correction: null },
  };
  return data.transaction(() => data.monthlyReports.set(report.id, report));
}
