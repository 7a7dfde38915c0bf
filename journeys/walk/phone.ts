import { App, appView } from '../../src/app';
import type { ActiveClass } from '../../src/core/activeClass';
import { openDatabases } from '../../src/data/browserDatabases';
import { storedTexts } from '../../src/data/storedTexts';
import { workerDocuments } from '../../src/documents/documents';
import { dataConsent } from '../../src/features/conditions';
import { directorStatus, type Direction } from '../../src/features/direction';
import { WelcomeScreen } from '../../src/features/home';
import { openClassModule } from '../../src/features/remediation/module/openModule';
import { activeClass, activeClassOf, classHub, type ClassEntry } from '../../src/features/schools';
import { sheetCopies } from '../../src/features/sheetCopies';
import { browserPlatform } from '../../src/platform/browser/browserPlatform';
import { routes } from '../../src/routes';
import { startBackground } from '../../src/start/background';
import { showFirstScreen } from '../../src/start/firstScreen';
import { drawAppearance } from '../../src/ui/drawAppearance';
import '../../src/ui/theme.css';

/** What the screens are opened with. */
interface Given {
  readonly entry: ClassEntry;
  readonly schoolClass: ActiveClass;
  readonly direction: Direction | undefined;
  readonly app: App;
}
type Visit = (given: Given) => object | Promise<object>;

/** Opened with what the screen before it hands over: the walk doesn't reach it yet. */
const notWalked = false;
const alone: Visit = () => ({});
const ofClass: Visit = ({ schoolClass }) => ({ schoolClass });
const ofModule: Visit = async ({ app, schoolClass }) => ({
  context: await openClassModule(app, schoolClass.classId),
  discipline: 'lecture',
});
const ofSchool: Visit = ({ direction }) => ({ school: direction!.etablissement });
const firstSheet: Visit = async ({ app }) => {
  const store = await app.service(sheetCopies).open();
  const kept = async (): ReturnType<typeof store.readCachedSheetList> =>
    (await store.readCachedSheetList()) ?? (await new Promise((later) => setTimeout(later, 100)).then(kept));
  return { sheet: (await kept())!.sheets[0] };
};

/** How each destination is opened; a new one must say it here. */
const visits: Record<keyof typeof routes, Visit | typeof notWalked> = {
  mySheets: alone,
  classes: alone,
  settings: alone,
  mainMenu: notWalked,
  planning: alone,
  toolbox: alone,
  parameters: alone,
  search: alone,
  help: alone,
  about: alone,
  profile: alone,
  accountDevices: alone,
  appearance: alone,
  synchronisation: alone,
  conditions: alone,
  updates: alone,
  whatsNew: alone,
  sponsorSpace: alone,
  classDetail: ({ schoolClass }) => ({ classId: schoolClass.classId }),
  myPupils: ofClass,
  pupilForm: ({ schoolClass, entry }) => ({ ...schoolClass, pupil: entry.record.eleves[0] }),
  epsGroups: ofClass,
  epsGroup: notWalked,
  classSummary: ofClass,
  kitDistribution: ofClass,
  textbookDistribution: ofClass,
  classList: ({ schoolClass, entry }) => ({
    ...schoolClass,
    className: schoolClass.name,
    pupils: entry.record.eleves,
  }),
  myDocuments: alone,
  trash: alone,
  directorSpace: alone,
  directorRequest: alone,
  directorProof: alone,
  monthlyReports: ({ direction }) => ({ direction }),
  monthlyReport: notWalked,
  attachedClass: notWalked,
  journalToVisa: notWalked,
  staffList: ofSchool,
  committeeOffices: ofSchool,
  receivedDocuments: ofSchool,
  staffForm: ofSchool,
  actionPlan: ofSchool,
  attachments: alone,
  attachClass: () => ({ conditions: {} }),
  personnelSheet: alone,
  canteen: alone,
  committees: () => ({ committee: 'cooperative' }),
  committeeBureau: notWalked,
  bureauMember: notWalked,
  signaturePad: notWalked,
  marksEntry: ofClass,
  subjectTotals: ({ schoolClass, entry }) => ({ schoolId: schoolClass.schoolId, schoolClass: entry.record }),
  pupilTranscript: ({ schoolClass, entry }) => ({ schoolClass, pupil: entry.record.eleves[0] }),
  compositionComparison: notWalked,
  evaluationResults: ofClass,
  monthlyResults: ofClass,
  classStatistics: ofClass,
  attendanceRegister: ofClass,
  schoolCalendar: ofClass,
  timetable: ofClass,
  programme: ofClass,
  monthlyDistribution: ofClass,
  classJournal: ofClass,
  sheetPreparation: ofClass,
  sheet: notWalked,
  sheetViewer: firstSheet,
  sheetEditor: notWalked,
  pedagogicalSources: ofClass,
  exerciseBank: ofClass,
  exerciseResults: notWalked,
  subjectProposals: ofClass,
  subjectEditor: notWalked,
  supervisedStudy: ofClass,
  dictations: ofClass,
  dictationEditor: notWalked,
  poems: ofClass,
  poem: notWalked,
  scienceDiagrams: alone,
  scienceDiagram: notWalked,
  remediation: ofClass,
  remediationEvaluations: ofModule,
  remediationGroups: ofModule,
  remediationProgramming: ofModule,
  remediationWeekPlan: notWalked,
  remediationActivities: ofModule,
  remediationActivity: notWalked,
  remediationFollowUp: ofModule,
  remediationPupil: notWalked,
  remediationReports: ofModule,
  remediationReview: alone,
  kindergarten: () => ({ section: 'GS' }),
  classObservation: notWalked,
  tools: alone,
  dictionary: alone,
  conjugation: alone,
  calculator: alone,
  unitConverter: alone,
  training: alone,
  trainingCourse: () => ({ id: 'classe-nombreuse', title: 'Cours' }),
  trainingPages: notWalked,
  trainingTest: notWalked,
  notifications: alone,
  notification: notWalked,
  support: alone,
  welcome: alone,
  tips: alone,
  tip: notWalked,
  readTips: alone,
  tutorial: notWalked,
};

async function start(): Promise<Phone> {
  const databases = openDatabases();
  const platform = await browserPlatform(storedTexts(databases));
  const documents = workerDocuments(
    () => new Worker(new URL('../../src/documents.worker.ts', import.meta.url), { type: 'module' }),
  );
  const app = new App({ platform, databases, documents, backendUrl: `${location.origin}/api` });
  drawAppearance(app.appearance);
  await showFirstScreen(appView(app, WelcomeScreen));
  const given = async (): Promise<Given> => {
    const { entries } = await app.service(classHub).classes();
    const entry = entries.find(({ record }) => record.niveau === 'CM1')!;
    const direction = (await app.service(directorStatus).keptState())?.data.directeur ?? undefined;
    return { app, entry, direction, schoolClass: activeClassOf(entry) };
  };
  return {
    names: Object.entries(visits).flatMap(([name, visit]) => (visit ? [name] : [])),
    async register() {
      await app.service(directorStatus).load();
    },
    async prepare() {
      await app.service(dataConsent).recordDataConsent();
      await app.service(directorStatus).load();
      await app.service(classHub).load();
      await app.service(activeClass).rememberLastClass((await given()).entry);
    },
    begin: () => void startBackground(app),
    async open(name) {
      const to = routes[name as keyof typeof routes] as typeof routes.help;
      const visit = visits[name as keyof typeof routes] as Visit;
      const [handed] = await Promise.all([given().then(visit), to.load()]);
      void app.navigator.open(to, handed);
    },
    async close() {
      for (const { id } of app.navigator.routes.value.slice(0, 1)) app.navigator.close(id);
      await app.platform.preferences.settled();
    },
  };
}

/** What the journey does with the page. */
export interface Phone {
  readonly names: readonly string[];
  /** The backend knows this phone. */
  register(): Promise<void>;
  /** With network: classes, direction and consent come to the phone. */
  prepare(): Promise<void>;
  /** What works behind the first screen. */
  begin(): void;
  open(name: string): Promise<void>;
  close(): Promise<void>;
}

Object.assign(globalThis, { phone: start() });
