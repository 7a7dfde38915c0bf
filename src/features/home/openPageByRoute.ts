import type { App } from '../../app';
import { routes } from '../../routes';
import type { Destination } from '../../ui/navigator';

const pageRoutes = new Map<string, Destination<object, unknown>>([
  ['/preparation', routes.sheetPreparation],
  ['/mes-fiches', routes.mySheets],
  ['/mes-classes', routes.classes],
  ['/registre-appel', routes.attendanceRegister],
  ['/journal', routes.classJournal],
  ['/programme', routes.programme],
  ['/dictionnaire', routes.dictionary],
  ['/conjugueur', routes.conjugation],
  ['/emploi-du-temps', routes.timetable],
  ['/repartition', routes.monthlyDistribution],
  ['/conversion', routes.unitConverter],
  ['/cantine', routes.canteen],
  ['/formation-continue', routes.training],
  ['/proposition-sujets', routes.subjectProposals],
  ['/schemas', routes.scienceDiagrams],
  ['/textes-dictee', routes.dictations],
  ['/banque-poemes', routes.poems],
  ['/etudes-surveillees', routes.supervisedStudy],
  ['/mes-documents', routes.myDocuments],
  ['/notifications', routes.notifications],
  ['/outils', routes.tools],
]);

/** The page that such a name stands for. */
export const pageOfRoute = (route: string): Destination<object, unknown> | undefined => pageRoutes.get(route);

/**
 * Opens a page by the short name that tutorials, tips, pushes and links give it, and ends when it is closed. Whatever
 * comes from outside can open these pages and no others; another text opens nothing.
 */
export async function openPageByRoute(app: App, route: string): Promise<void> {
  const page = pageOfRoute(route);
  if (page) await app.navigator.open(page, {});
}
