import type { App } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { Notifier } from '../../core/notifier';
import { oneMoreRun } from '../../core/oneMoreRun';
import { isYearOver, preparedSchoolYear, type SchoolYear } from '../../core/schoolYears';
import { NoLocalCopy } from '../../data/client/apiClient';
import {
  hasReceivedMarks,
  hasRecentSchools,
  refreshClassMarksThrottled,
  loadSchools,
} from '../../data/client/schoolData';
import { deletedElsewhere } from '../../data/mainStore/deletedElsewhere';
import { readSchoolsWithDetails } from '../../data/mainStore/reading';
import type { SchoolTree } from '../../data/records';
import { StoreError } from '../../data/storeErrors';
import { teacherProfile } from '../../data/teacherProfile';
import { activeClass } from './activeClass';
import { findClassEntryById, listClassEntries, type ClassEntry } from './classEntries';
import { twinsAmong } from './twinClasses';

/** The teacher's schools and classes as the phone knows them now. */
export interface TeacherClasses {
  /** With their classes and pupils. */
  readonly schools: readonly SchoolTree[];
  /** Every class, school by school. */
  readonly entries: readonly ClassEntry[];
  /** The backend is out of reach: when what is shown was received, if ever. */
  readonly offline?: { readonly receivedAt: Date | undefined };
}
export interface ClassHubState {
  /** Nothing while the first load runs, or where there is nothing to show but its failure. */
  readonly classes?: TeacherClasses;
  /** Why the last load failed, to show. */
  readonly failure?: string;
}

const day = 24 * 60 * 60 * 1000;

/** The last school year whose first class became the active one. */
const begunYearKey = 'annee_scolaire_commencee';

/**
 * The list of the teacher's classes, for every screen that shows it: `app.service(classHub).state`. What lies on the
 * phone is there at once; the backend's answer follows. After each reading one of the classes is the active one, unless
 * there is none.
 */
export const classHub = (app: App) => {
  const state = new Notifier<ClassHubState>({});

  const publish = (schools: readonly SchoolTree[], offline?: TeacherClasses['offline']): void => {
    const entries = asTold(listClassEntries(schools));
    state.value = { classes: { schools, entries, ...(offline && { offline }) } };
    void tellTwinsApart().catch(console.warn);
  };
  /** What tells twins apart stands until it is known anew: other phones' work is asked for, on a slow network for seconds. */
  const asTold = (entries: readonly ClassEntry[]): readonly ClassEntry[] => {
    const twins = twinsAmong(entries);
    const toldOf = ({ record }: ClassEntry) =>
      state.value.classes?.entries.find((told) => told.record.classroom_id === record.classroom_id);
    return entries.map((entry) => (twins.includes(entry) ? { ...toldOf(entry), ...entry } : entry));
  };
  /** Two phones that are joined may both have made a class. */
  const tellTwinsApart = oneMoreRun(async () => {
    const { classes } = state.value;
    if (!classes || twinsAmong(classes.entries).length === 0) return;
    const { withContents } = await import('./twinContents');
    const entries = await withContents(app, classes.entries);
    if (state.value.classes === classes) state.value = { ...state.value, classes: { ...classes, entries } };
  });
  /** Nothing where it was too full for what came: the backend has more. */
  const readPhone = async (): Promise<readonly SchoolTree[] | undefined> => {
    const store = await app.api.getMainStore();
    const copy = store && !app.api.missing.has('ecole') && (await readSchoolsWithDetails(store));
    return copy ? copy[0].map(([, tree]) => tree) : undefined;
  };
  /** The last class that was the active one until it was gone. */
  let left: string | undefined;
  const chooseActiveClass = async (): Promise<void> => {
    const active = app.service(activeClass);
    const entries = state.value.classes?.entries ?? [];
    const thisYear = preparedSchoolYear(app.platform.clock.today());
    const before = active.activeClassNotifier.value?.classId;
    const entry = findClassEntryById(entries, before, thisYear);
    if (before && entry?.record.classroom_id !== before) left = before;
    await (entry ? active.rememberLastClass(await ofNewYear(entry, entries, thisYear)) : active.clearLastClass());
  };
  const tellGone = oneMoreRun(async () => {
    const store = await app.api.getMainStore();
    const gone = store && (await deletedElsewhere(store));
    if (!gone || gone.classes.length + gone.pupils.length === 0) return;
    const { tellDeletedElsewhere } = await import('./tellDeletedElsewhere');
    await tellDeletedElsewhere(app, store, gone, { entries: state.value.classes?.entries ?? [], left });
  });
  /**
   * Marks would be entered in last year's class: the first one of a new year takes its place, once on each phone,
   * whenever and wherever it was added. Whoever goes back to last year's class afterwards stays there.
   */
  const ofNewYear = async (
    entry: ClassEntry,
    entries: readonly ClassEntry[],
    year: SchoolYear,
  ): Promise<ClassEntry> => {
    const { preferences } = app.platform;
    const first = [entry, ...entries].find(({ schoolYear }) => schoolYear === year);
    // a class that was of the new year by mistake is corrected: the year has yet to begin
    if (!first && preferences.getText(begunYearKey) === year) await preferences.remove(begunYearKey);
    if (!first || entry.schoolYear > year || (preferences.getText(begunYearKey) ?? '') >= year) return entry;
    const profile = app.service(teacherProfile);
    const { annee_scolaire } = profile.sharedTexts();
    if (annee_scolaire && annee_scolaire < year)
      await profile.saveTeacherProfileFields({ schoolYear: year }).catch(console.warn);
    await preferences.setText(begunYearKey, year);
    return first;
  };
  /**
   * The class in use each time, the others of this year once a day: data are paid for, and a busy store is slow. Whatever
   * is opened asks for its own marks. One after the other: the network is weak, and nobody waits for them.
   */
  const warmMarks = async (entries: readonly ClassEntry[]): Promise<void> => {
    const active = app.service(activeClass).activeClassNotifier.value?.classId;
    const isActive = ({ record }: ClassEntry) => record.classroom_id === active;
    const today = app.platform.clock.today();
    const hadNoRoom = ({ record }: ClassEntry) => app.api.missing.has(`notes:${record.classroom_id}`);
    const wanted = entries.filter(
      (entry) => isActive(entry) || !isYearOver(entry.schoolYear, today) || hadNoRoom(entry),
    );
    for (const entry of wanted.toSorted((one, other) => Number(isActive(other)) - Number(isActive(one)))) {
      const { schoolId, schoolYear, record } = entry;
      const isWanted = isActive(entry) || !(await hasReceivedMarks(app.api, record.classroom_id, schoolYear, day));
      if (schoolYear && isWanted) await refreshClassMarksThrottled(app.api, schoolId, record.classroom_id, schoolYear);
      if (hadNoRoom(entry)) return; // nor is there room for the others
    }
  };

  const load = oneMoreRun(async () => {
    const { classes } = state.value;
    // None may only mean that they never came to this phone: it is not said while the backend is asked.
    state.value = classes?.schools.length ? { classes } : {};
    try {
      const here = classes?.schools.length ? undefined : await readPhone().catch(() => undefined); // the backend has it all the same
      if (here?.length) publish(here);
      const { value, fromLocalCopy, localCopyDate } = await loadSchools(app.api);
      publish(
        value.map(([, tree]) => tree),
        fromLocalCopy ? { receivedAt: localCopyDate } : undefined,
      );
      await chooseActiveClass();
      void tellGone().catch(console.warn);
      if (!fromLocalCopy) void warmMarks(state.value.classes!.entries).then(tellTwinsApart);
    } catch (failure) {
      const neverReceived = failure instanceof NoLocalCopy;
      // A first school can be added all the same.
      if (neverReceived) publish([], { receivedAt: undefined });
      const { sessionElsewhere, accountDisconnected } = app.session;
      const isNotHere = sessionElsewhere.value || accountDisconnected.value;
      const known = state.value.classes ?? classes;
      state.value = {
        ...(known && { classes: known }),
        // Trying again can't help: the banner above says what does.
        ...(!(isNotHere && known?.entries.length) && {
          failure:
            neverReceived || isNotHere || failure instanceof StoreError
              ? networkErrorMessage(failure)
              : 'Impossible de charger vos classes. Vérifiez la connexion au serveur.',
        }),
      };
    }
  });
  app.platform.network.onChange((connected) => {
    if (connected && state.value.classes?.offline) void load();
  });

  // What was given up comes back from the backend; what the phone holds is seen before.
  app.sync.decisions.subscribe(() => state.value.classes && void service.reread().then(load));

  const service = {
    state,
    /** Asks the backend for everything again. Never fails: `state` tells. */
    load,
    /** For a screen that opens: what came some minutes ago is not asked for again; that there is nothing is. */
    async open(): Promise<void> {
      if (state.value.failure || !(await hasRecentSchools(app).catch(() => false))) return load();
      const { entries, offline } = await service.classes();
      if (entries.length === 0 || offline) return load();
      void warmMarks(entries);
    },
    /** What is shown now; read from the phone where no screen has asked for it yet. */
    async classes(): Promise<TeacherClasses> {
      if (!state.value.classes) await service.reread();
      return state.value.classes ?? { schools: [], entries: [] };
    },
    /** After a change: shows what the phone holds now, without waiting for the backend. */
    async reread(): Promise<void> {
      const here = await readPhone();
      if (!here) return load();
      publish(here, state.value.classes?.offline);
      await chooseActiveClass();
    },
    /** After another screen has asked the backend for a school: shows what came, and names what went. */
    async received(): Promise<void> {
      await service.reread();
      await tellGone();
    },
  };
  return service;
};
