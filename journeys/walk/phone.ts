/*
 * Starts the real application in the page and lets a journey from outside open each of its
 * destinations by name. For a name, the table of visits holds either a function that makes what
 * the screen is opened with, from the class and direction the phone holds at that moment, or the
 * taps that lead there from another screen. The journey has to wait for the phone, let it register
 * or prepare so that there is data, then open and close as it likes. All of it shares one
 * application and its databases.
 */
import { App, appView } from '../../src/app';
import type { ActiveClass } from '../../src/core/activeClass';
import { systemClock, type Clock } from '../../src/core/clock';
import { openDatabases } from '../../src/data/browserDatabases';
import { storedTexts } from '../../src/data/storedTexts';
import { workerDocuments } from '../../src/documents/documents';
import { dataConsent } from '../../src/features/conditions';
import { directorStatus, type Direction } from '../../src/features/direction';
import { WelcomeScreen } from '../../src/features/home';
import { openClassModule } from '../../src/features/remediation/module/openModule';
import { activeClass, activeClassOf, classHub, type ClassEntry } from '../../src/features/schools';
import { sheetCopies } from '../../src/features/sheetCopies';
import { welcomeSeen } from '../../src/features/tips/firstUse/useFirstWelcome';
import { tips } from '../../src/features/tips/tips';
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
  /**
   * Undefined as long as the phone keeps no state with a director.
   */
  readonly direction: Direction | undefined;
  readonly app: App;
}
type Visit = (given: Given) => object | Promise<object>;
/** By the names of what a teacher taps on the screen before it, which hands over what it needs. */
interface Way {
  /**
   * Must name a destination that opens by a function, since the taps of that one would be lost.
   * Left out, the taps start on the screen that is already shown.
   */
  readonly from?: keyof typeof routes;
  /**
   * Written as patterns, in the order of the taps: "^Menu$" means the whole name, "^Groupe 1" only
   * its beginning.
   */
  readonly taps: readonly string[];
}

const alone: Visit = () => ({});
const ofClass: Visit = ({ schoolClass }) => ({ schoolClass });
/**
 * The module is opened anew for each visit, and the screen gets its context only once that has
 * ended.
 */
const ofModule: Visit = async ({ app, schoolClass }) => ({
  context: await openClassModule(app, schoolClass.classId),
  discipline: 'lecture',
});
/**
 * Works only after the state of the director has been loaded, by register or prepare; without a
 * direction it throws.
 */
const ofSchool: Visit = ({ direction }) => ({ school: direction!.etablissement });
/** Its copy comes in the background, some time after the list. */
const firstSheet: Visit = async ({ app }) => {
  const copies = app.service(sheetCopies);
  const store = await copies.open();
  // Asks again every 100 ms until the first sheet of the list has its PDF. It sets itself no
  // limit, so something must be fetching the copies, or the visit never ends.
  for (;;) {
    const sheet = (await store.readCachedSheetList())?.sheets[0];
    if (sheet && copies.index.value?.get(String(sheet['fiche_id']))?.copies['PDF']) return { sheet };
    await new Promise((later) => setTimeout(later, 100));
  }
};

/** How each destination is opened; a new one must say it here. */
const visits: Record<keyof typeof routes, Visit | Way> = {
  mySheets: alone,
  classes: alone,
  settings: alone,
  mainMenu: { taps: ['^Menu$'] },
  planning: alone,
  toolbox: alone,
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
  epsGroup: { from: 'epsGroups', taps: ['^Créer un groupe$', '^Enregistrer$', '^Groupe 1'] },
  classSummary: ofClass,
  kitDistribution: ofClass,
  textbookDistribution: ofClass,
  // This screen wants the name and the pupils beside the fields of the class, so they are added to
  // its spread.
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
  monthlyReport: { from: 'monthlyReports', taps: ['^Commencer le rapport'] },
  attachedClass: { from: 'directorSpace', taps: ['^Classes$', 'CM1 A'] },
  journalToVisa: { from: 'directorSpace', taps: ['^Journaux', 'À viser$'] },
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
  committeeBureau: { from: 'committees', taps: ['^Bureau'] },
  bureauMember: { from: 'committees', taps: ['^Bureau', '^Président', '^Suivant', 'Président'] },
  signaturePad: () => ({ title: 'Signature' }),
  marksEntry: ofClass,
  // What is called schoolClass here is the full record, not the active class that the other
  // screens get under that name.
  subjectTotals: ({ schoolClass, entry }) => ({ schoolId: schoolClass.schoolId, schoolClass: entry.record }),
  pupilTranscript: ({ schoolClass, entry }) => ({ schoolClass, pupil: entry.record.eleves[0] }),
  compositionComparison: { from: 'pupilTranscript', taps: ['^Comparer'] },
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
  sheet: { from: 'mySheets', taps: ['^Révision', '^Modifier$'] },
  sheetViewer: firstSheet,
  sheetEditor: { from: 'mySheets', taps: ['^Révision', '^Modifier$', '^Modifier et réorganiser'] },
  pedagogicalSources: ofClass,
  exerciseBank: ofClass,
  // The result is handed over ready and empty: five exercises asked for, none available.
  exerciseResults: () => ({
    query: { choices: { level: 'CM1', discipline: 'Francais', lesson: 'La phrase' }, label: 'Français', count: 5 },
    first: { exercises: [], available: 0 },
  }),
  subjectProposals: ofClass,
  // The functions do nothing: the screen only has to open, so what it prints or changes goes
  // nowhere.
  subjectEditor: () => ({ subject: {}, print: async () => ({}), onChange: () => {} }),
  supervisedStudy: ofClass,
  dictations: ofClass,
  dictationEditor: { from: 'dictations', taps: ['^Semaine 10'] },
  poems: ofClass,
  poem: { from: 'poems', taps: ['^Embouteillage'] },
  scienceDiagrams: alone,
  scienceDiagram: { from: 'scienceDiagrams', taps: ['^La fleur'] },
  remediation: ofClass,
  remediationEvaluations: ofModule,
  remediationGroups: ofModule,
  remediationProgramming: ofModule,
  remediationWeekPlan: {
    from: 'remediationProgramming',
    taps: ['^Choisir la date', '^OK$', '^OK$', '^Plan de session'],
  },
  remediationActivities: ofModule,
  remediationActivity: { from: 'remediationActivities', taps: ['^Le texte à trous'] },
  remediationFollowUp: ofModule,
  remediationPupil: { from: 'remediationFollowUp', taps: ['Non évalué$'] },
  remediationReports: ofModule,
  remediationReview: alone,
  kindergarten: () => ({ section: 'GS' }),
  classObservation: { from: 'kindergarten', taps: ['^Suivi$', '^Observer toute la classe$'] },
  tools: alone,
  dictionary: alone,
  conjugation: alone,
  calculator: alone,
  unitConverter: alone,
  training: alone,
  trainingCourse: () => ({ id: 'classe-nombreuse', title: 'Cours' }),
  trainingPages: { from: 'trainingCourse', taps: ['^Commencer la lecture$'] },
  trainingTest: { from: 'trainingCourse', taps: ['^Passer le test$', '^Commencer le test$'] },
  notifications: alone,
  notification: { from: 'notifications', taps: ['sans numéro de parent'] },
  support: alone,
  welcome: alone,
  tips: alone,
  tip: async ({ app }) => {
    // The first tip can be read only once the list is there, so the loading has to end before the
    // state is asked.
    await app.service(tips).ensureLoaded();
    return { tip: app.service(tips).state.value!.entries[0] };
  },
  readTips: alone,
  tutorial: { from: 'tips', taps: ['^Tutoriels$', '^Créer votre classe'] },
};

/** Nothing ends its waiting for an answer: what a screen shows before one comes is what the phone holds, on a busy machine too. */
const patientClock: Clock = {
  ...systemClock,
  // A delay of 300 ms runs as usual, while one of 1000 ms or more never comes. Its caller still
  // gets a function to cancel it, which has nothing to do.
  after: (milliseconds, work) => (milliseconds < 1000 ? systemClock.after(milliseconds, work) : () => {}),
};

async function start(): Promise<Phone> {
  const databases = openDatabases();
  // The clock stands after the spread, so it replaces the one of the browser platform. The stored
  // texts use the same databases as the application below.
  const platform = { ...(await browserPlatform(storedTexts(databases))), clock: patientClock };
  const documents = workerDocuments(
    () => new Worker(new URL('../../src/documents.worker.ts', import.meta.url), { type: 'module' }),
  );
  const app = new App({ platform, databases, documents, backendUrl: `${location.origin}/api` });
  // Drawn before the first screen, which so appears in the chosen look from the start.
  drawAppearance(app.appearance);
  await showFirstScreen(appView(app, WelcomeScreen));
  // Read anew at each call, so a visit sees what prepare has loaded since. There must be a class
  // of level CM1, as the rest is built from it.
  const given = async (): Promise<Given> => {
    const { entries } = await app.service(classHub).classes();
    const entry = entries.find(({ record }) => record.niveau === 'CM1')!;
    const direction = (await app.service(directorStatus).keptState())?.data.directeur ?? undefined;
    return { app, entry, direction, schoolClass: activeClassOf(entry) };
  };
  // It has a name of its own because open calls itself through it.
  const opened: Phone = {
    names: Object.keys(visits),
    async register() {
      await app.service(directorStatus).load();
    },
    // The order counts: the class can be remembered only after the classes have been loaded,
    // because given looks for it among those the phone holds.
    async prepare() {
      await platform.preferences.setFlag(welcomeSeen, true); // it comes by itself, in the middle of the walk
      await app.service(dataConsent).recordDataConsent();
      await app.service(directorStatus).load();
      await app.service(classHub).load();
      await app.service(activeClass).rememberLastClass((await given()).entry);
    },
    // Kept apart from prepare, so the journey decides when the background work may begin to change
    // what the screens show.
    begin: () => void startBackground(app),
    async open(name) {
      const way = visits[name as keyof typeof routes];
      // A function leads straight to the screen, and the empty answer says that nothing is left to
      // tap. Otherwise the caller gets the taps and has to make them itself.
      if (typeof way === 'function') {
        const to = routes[name as keyof typeof routes] as typeof routes.help;
        // The data and the code of the screen are fetched at the same time, and both must be there
        // before it opens. If either fails, nothing is opened.
        const [handed] = await Promise.all([given().then(way), to.load()]);
        void app.navigator.open(to, handed);
        return [];
      }
      // For "sheet" this opens mySheets and then answers with "^Révision" and "^Modifier$".
      if (way.from) await opened.open(way.from);
      return way.taps;
    },
    async close() {
      // Goes from the top screen down, over a reversed copy, so closing one doesn't disturb the
      // loop.
      for (const { id } of app.navigator.routes.value.toReversed()) app.navigator.close(id);
      // Lets the preferences finish what they are still writing, so that nothing of this visit is
      // pending when the next one starts.
      await app.platform.preferences.settled();
    },
  };
  return opened;
}

/** What the journey does with the page. */
export interface Phone {
  /**
   * In the order of the table of visits, which its type obliges to hold each route.
   */
  readonly names: readonly string[];
  /** The backend knows this phone. */
  register(): Promise<void>;
  /** With network: classes, direction and consent come to the phone, and the teacher has seen what is new. */
  prepare(): Promise<void>;
  /** What works behind the first screen. */
  begin(): void;
  /** Opens it, or the screen before it: then the answer names what is to be tapped on the way. */
  open(name: string): Promise<readonly string[]>;
  close(): Promise<void>;
}

// What is put there is a promise, so the journey has to await it before calling anything. A start
// that fails shows itself there too.
Object.assign(globalThis, { phone: start() });
