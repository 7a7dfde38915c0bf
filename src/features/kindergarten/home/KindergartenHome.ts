import type { App } from '../../../app';
import type { ForClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import { networkErrorMessage } from '../../../core/failureMessages';
import { normaliseLabelKey } from '../../../core/labels';
import { classLevelOf, kindergartenLevels, type KindergartenLevel } from '../../../core/levels';
import { Notifier } from '../../../core/notifier';
import { preparedSchoolYear } from '../../../core/schoolYears';
import { BegunWork } from '../../../data/begunWork';
import type { JsonMap } from '../../../data/json';
import { kindergarten } from '../../../data/moduleRecords/modules';
import {
  kindergartenRecords,
  moduleSyncSentence,
  type ModuleSyncResult,
} from '../../../data/moduleRecords/moduleRecords';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import { listSheets } from '../../sheetCopies';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { pupilFullName } from '../../pupils';
import { activeClass, classHub, findClassEntryById, type ClassEntry } from '../../schools';
import type { SheetEntry } from '../../sheetCopies';
import type { ClassLesson } from '../../timetable';
import { removedPupil } from '../observations/observation';
import { resumedSheet } from '../preparing/begunSheet';
import { emptySheet, type SheetChoice } from '../preparing/sheetChoice';
import { kindergartenProgramme } from '../programme/kindergartenProgramme';
import type { KindergartenReferential } from '../programme/programme';
import type { KindergartenTab } from './tabs';

export interface ClassPupil {
  readonly id: string;
  readonly name: string;
}

export interface HomeState {
  readonly tab: KindergartenTab;
  readonly section: KindergartenLevel;
  /** Its code; the programme may have no such discipline for the section. */
  readonly discipline: string;
  /** Every kindergarten class of the teacher. */
  readonly classes: readonly ClassEntry[];
  readonly current?: ClassEntry | undefined;
  /** Of the class, by name. */
  readonly pupils: readonly ClassPupil[];
  /** Whose observations are shown; nothing for all. */
  readonly pupilId?: string | undefined;
  /** Chosen in the programme; of the section and discipline shown. */
  readonly lessonId?: string | undefined;
  /** The one that is being prepared, for a session of that lesson. */
  readonly sheet: SheetChoice;
  /** The lesson of the timetable that it is prepared for, where the teacher came from one. */
  readonly taughtIn?: ClassLesson | undefined;
  /** The sessions that got their sheet since the module was opened. */
  readonly made: ReadonlySet<string>;
  /** Nothing until it is read. */
  readonly programme?: KindergartenReferential;
  /** Nothing until it is open. */
  readonly store?: RecordStore;
  /** Of the class, or the sheets of the section where there is none. */
  readonly records: readonly StoredRecord[];
  /** Until then nobody knows whether there are none. */
  readonly recordsRead: boolean;
  /** How many changes of any class wait for the teacher's decision, as she was told: what comes by itself moves nothing. */
  readonly problems: number;
  /** Those that the backend keeps for the class, or for the section; nothing until it has answered. */
  readonly serverSheets?: readonly SheetEntry[] | undefined;
  /** The backend could not tell them. */
  readonly sheetsFailed?: boolean;
  /** An action is under way: no other one begins. */
  readonly busy: boolean;
  readonly error?: string | undefined;
  readonly info?: string | undefined;
  /** How many times something was told: the same text again is brought into sight again. */
  readonly told: number;
}

const disciplineKey = 'maternelle_discipline';

/** What the tabs of the kindergarten share: the class and discipline chosen, their records, and one action at a time. */
export class KindergartenHome {
  readonly state: Notifier<HomeState>;
  /** The sheet that is being prepared. */
  readonly begun: BegunWork;
  /** That the phone ended. */
  #begunBefore: JsonMap | undefined;
  /** That it was opened for. */
  readonly #classId: string | undefined;

  constructor(
    readonly app: App,
    private readonly opened: ForClass & {
      readonly section?: KindergartenLevel;
      readonly tab?: KindergartenTab;
      /** By its name or its code; without it, the one that was chosen last. */
      readonly discipline?: string | undefined;
      readonly taughtIn?: ClassLesson | undefined;
    },
    /** Whether its screen is still open: nothing is asked or shown after it. */
    readonly isShown: () => boolean,
  ) {
    const schoolClass = opened.schoolClass ?? app.service(activeClass).activeClassNotifier.value;
    this.#classId = schoolClass?.classId;
    const section = opened.section ?? sectionOf(schoolClass?.level) ?? 'PS';
    this.state = new Notifier<HomeState>({
      tab: opened.tab ?? 'programme',
      section,
      discipline: 'FR',
      sheet: emptySheet,
      taughtIn: opened.taughtIn,
      made: new Set(),
      classes: [],
      pupils: [],
      records: [],
      recordsRead: false,
      problems: 0,
      busy: false,
      told: 0,
    });
    this.begun = new BegunWork(app.platform, 'preparation_maternelle_commencee');
    this.#begunBefore = opened.taughtIn ? undefined : this.begun.read();
  }

  /** New observations and entries are of this day, unless the teacher says otherwise: the screen may be open overnight. */
  get today(): Day {
    return this.app.platform.clock.today();
  }

  /** `section`: shown even where the teacher has no class of it. */
  async load(section = this.opened.section): Promise<void> {
    this.change({ error: undefined });
    const before = this.state.value.section;
    try {
      const [store, { entries }] = await Promise.all([
        this.app.service(kindergartenRecords).open(),
        this.app.service(classHub).classes(),
        this.#loadProgramme(),
      ]);
      const classes = entries.filter(({ record }) => sectionOf(classLevelOf(record)));
      const { section: now, current: chosen } = this.state.value; // the teacher may have chosen another one since
      const current =
        classes.find(({ record }) => record.classroom_id === chosen?.record.classroom_id) ??
        this.#classToShow(classes, now === before ? section : now);
      const shown = sectionOf(current && classLevelOf(current.record)) ?? now;
      const resumed = resumedSheet(this.#begunBefore, shown, this.state.value.discipline, this.today);
      this.#begunBefore = undefined;
      const { problems } = await store.countOperations();
      this.change({ store, classes, section: shown, current, pupils: pupilsOf(current), problems, ...resumed });
      await this.reloadKindergartenRecords();
    } catch (failure) {
      this.change({ error: `Chargement impossible. ${networkErrorMessage(failure)}` });
    }
  }

  /** Shows the records as they are now: after each change of them, or of the class. */
  async reloadKindergartenRecords(): Promise<void> {
    const { store, section, current } = this.state.value;
    if (!store) return;
    const read = current ? store.listClassRecords(current.record.classroom_id) : store.listRecordsOfType('fiche');
    const records = (await read).filter(({ donnees }) => donnees['niveau'] === section);
    const now = this.state.value;
    if (now.section === section && now.current === current) this.change({ records, recordsRead: true });
  }

  /** Asks the backend for the sheets of the class. Never fails: `sheetsFailed` tells. */
  async loadSheets(): Promise<void> {
    const { section, current } = this.state.value;
    const sheets = await listSheets(this.app).catch(() => undefined);
    const now = this.state.value;
    if (now.section !== section || now.current !== current) return;
    const classId = current?.record.classroom_id;
    const serverSheets = sheets?.filter(
      (sheet) => sheet['niveau'] === section && (!classId || sheet['classroom_id'] === classId),
    );
    this.change({ serverSheets, sheetsFailed: !sheets });
  }

  /** The one way to begin an action: does nothing while another one is under way, and tells its failure. */
  async runBusy<T>(action: () => Promise<T>): Promise<T | undefined> {
    if (this.state.value.busy) return undefined;
    this.change({ busy: true, error: undefined, info: undefined });
    try {
      return await action();
    } catch (failure) {
      this.change({ error: networkErrorMessage(failure) });
      return undefined;
    } finally {
      this.change({ busy: false });
    }
  }

  /** Beside whatever else the teacher does: a silent network holds up nothing, and moves nothing when it gives up. */
  readonly synchronise = async (): Promise<void> => {
    this.change({ info: undefined });
    const result = await this.#exchange({ retry: true });
    const text = moduleSyncSentence(kindergarten, result);
    if (result.problems === 0 && this.isShown()) this.app.navigator.messages.show({ text, about: 'maternelle' });
  };

  /** Brings what another phone of the teacher has written, and speaks only of what waits for a decision. */
  async receive(): Promise<void> {
    if (!this.state.value.store) return;
    await this.#exchange();
  }

  /** The same before a paper is made of what was observed; a silent network is waited for no longer than a moment. */
  async receiveFirst(): Promise<void> {
    const isNew = await this.app.service(kindergartenRecords).bringUpToDate(this.#places());
    if (isNew) await this.reloadKindergartenRecords();
  }

  readonly #places = () =>
    this.state.value.classes.map(({ schoolId, record }) => ({
      school_id: schoolId,
      classroom_id: record.classroom_id,
    }));

  async #exchange(how?: { retry: true }): Promise<ModuleSyncResult> {
    const result = await this.app.service(kindergartenRecords).synchronise(this.#places(), how);
    if (this.state.value.sheetsFailed) void this.loadSheets();
    this.change({ problems: result.problems });
    if (result.problems > 0) this.tell(moduleSyncSentence(kindergarten, result));
    return result;
  }

  readonly chooseSection = (section: KindergartenLevel): Promise<void> => {
    const current = this.#classToShow(this.state.value.classes, section);
    this.change({ section, ...this.#noLesson() });
    return this.chooseClass(current);
  };

  readonly chooseClass = (current: ClassEntry | undefined): Promise<void> => {
    const ofBefore = { pupilId: undefined, serverSheets: undefined, info: undefined, error: undefined };
    const noRecords = { records: [], recordsRead: false, made: new Set<string>() };
    this.change({ ...ofBefore, ...noRecords, current, pupils: pupilsOf(current), sheetsFailed: false });
    return this.reloadKindergartenRecords().catch((failure: unknown) =>
      this.change({ error: networkErrorMessage(failure) }),
    );
  };

  readonly chooseDiscipline = (discipline: string): void => {
    this.change({ discipline, ...this.#noLesson() });
    void this.app.platform.preferences.setText(disciplineKey, discipline);
  };

  readonly choosePupil = (pupilId: string | undefined): void => this.change({ pupilId });
  readonly showTab = (tab: KindergartenTab): void => this.change({ tab, info: undefined });
  readonly tell = (info: string): void => this.change({ info, told: this.state.value.told + 1 });

  change(changes: Partial<HomeState>): void {
    this.state.value = { ...this.state.value, ...changes };
  }

  /** Those of one discipline and section are not in another. */
  #noLesson(): Pick<HomeState, 'lessonId' | 'sheet' | 'taughtIn'> {
    const { date, week, number } = this.state.value.sheet;
    return { lessonId: undefined, sheet: { ...emptySheet, date, week, number }, taughtIn: undefined };
  }

  /** Where no section was asked for, a teacher who has any kindergarten class sees one. */
  #classToShow(classes: readonly ClassEntry[], section?: KindergartenLevel): ClassEntry | undefined {
    const possible = section ? classesOf(classes, section) : classes;
    return findClassEntryById(possible, this.#classId, preparedSchoolYear(this.today));
  }

  async #loadProgramme(): Promise<void> {
    const service = this.app.service(kindergartenProgramme);
    const programme = await service.read();
    const { section, discipline, programme: before } = this.state.value;
    const lastChosen = this.app.platform.preferences.getText(disciplineKey);
    const asked = this.opened.discipline ?? this.opened.taughtIn?.subjects[0]?.discipline;
    const key = normaliseLabelKey((!before && asked) || lastChosen || discipline);
    const known = programme
      .basesOf(section)
      .find((base) => [base.discipline_code, base.discipline].some((name) => normaliseLabelKey(name) === key));
    this.change({ programme, discipline: known?.discipline_code ?? discipline });
    void service.refresh().then(async (isNew) => isNew && this.change({ programme: await service.read() }));
  }
}

const sectionOf = (level: string | undefined): KindergartenLevel | undefined =>
  kindergartenLevels.find((section) => section === level);

export const classesOf = (classes: readonly ClassEntry[], section: KindergartenLevel): ClassEntry[] =>
  classes.filter(({ record }) => classLevelOf(record) === section);

const pupilsOf = (entry: ClassEntry | undefined): ClassPupil[] =>
  sortPupilsByName((entry?.record.eleves ?? []).filter(({ active }) => active !== false)).map((pupil) => ({
    id: pupil.student_id,
    name: pupilFullName(pupil),
  }));

export const kindergartenPupilName = (pupils: readonly ClassPupil[], pupilId: string | null): string =>
  pupils.find(({ id }) => id === pupilId)?.name ?? (pupilId ? removedPupil : '');
