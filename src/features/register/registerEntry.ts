import { onceForEach } from '../../core/onceForEach';
import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isImpossibleDay, type Day } from '../../core/clock';
import { networkErrorMessage } from '../../core/failureMessages';
import { Notifier } from '../../core/notifier';
import { schoolYearOf } from '../../core/schoolYears';
import { restorePupil } from '../../data/client/pupilEdits';
import { hasRecentSchools, loadSchool } from '../../data/client/schoolData';
import { readStoreSnapshot } from '../../data/mainStore/reading';
import type { SchoolTree } from '../../data/records';
import { namesakeTexts } from '../pupils';
import { classHub } from '../schools';
import {
  emptyRegister,
  pupilsById,
  type AttendanceRegister,
  type ClosedDayType,
  type RegisterPupil,
} from '../../data/attendanceRegister';
import { syncRegisterPupils } from './classPupils';
import { newestSaved } from './newestSaved';
import {
  absenceAt,
  callOn,
  putAbsence,
  setAbsenceKind,
  toggleClosedDay,
  toggleJustification,
  withCall,
  type AbsenceKind,
  type Call,
} from './registerModel';
import { openRegister, saveRegisterRecord } from '../../data/registerStore';
import { classDays, withHolidays } from '../calendar';
import { isAhead, registerYear, type RegisterYear } from './registerYear';

export interface RegisterView {
  readonly register: AttendanceRegister;
  /** As the phone keeps it: only what stands here is shown as recorded. */
  readonly stored: AttendanceRegister;
  readonly loading: boolean;
  /** Why the register cannot be opened; nothing is then written. */
  readonly failure?: string | undefined;
  /** The class list could not be read again. */
  readonly offline: boolean;
  /** What tells pupils of one name apart, once the class list is read. */
  readonly namesakes: ReadonlyMap<string, string>;
}

/**
 * The registers opened in this run, one for each class: `app.service(openedRegisters)(schoolClass)`. A second one of the
 * same class would write over the first one's changes, were it only because the network answers late.
 */
export const openedRegisters = (app: App) => {
  const opened = onceForEach<RegisterEntry>();
  return (schoolClass: ActiveClass): RegisterEntry => {
    const { classId, schoolYear } = schoolClass;
    const entry = opened(classId, () => new RegisterEntry(app, schoolClass));
    // it may have been corrected since
    if (entry.year.schoolYear !== schoolYearOf(schoolYear)) entry.year = registerYear(schoolYear);
    return entry;
  };
};

/** Among what finds no room on a full phone. */
const wholeRegister = 'registre';

/** What the register's screen shows and does. Every change is written at once. */
export class RegisterEntry {
  readonly view = new Notifier<RegisterView>({
    register: emptyRegister,
    stored: emptyRegister,
    loading: true,
    offline: false,
    namesakes: new Map(),
  });
  year: RegisterYear;
  #identity = '';
  #opening: Promise<void> | undefined;
  readonly #save = newestSaved(async () => {
    const { register, stored } = this.view.value;
    const { classId } = this.schoolClass;
    await saveRegisterRecord(this.app.platform.texts, classId, register, this.#identity);
    this.#publish({ stored: register });
    if (register.closedDays !== stored.closedDays) this.app.service(classDays).registerChanged(classId);
  });

  constructor(
    private readonly app: App,
    private readonly schoolClass: Pick<ActiveClass, 'classId' | 'schoolId' | 'schoolYear'>,
  ) {
    this.year = registerYear(schoolClass.schoolYear);
  }

  /**
   * Each time the screen opens: what the phone keeps is there at once, and then `whenThere`; the backend's class list follows.
   */
  async load(whenThere?: () => unknown): Promise<void> {
    const known = await this.follow();
    if (this.view.value.failure !== undefined) return;
    void whenThere?.();
    const { schoolId } = this.schoolClass;
    try {
      const isRecent = known && (await hasRecentSchools(this.app, schoolId));
      const { value, fromLocalCopy } = isRecent
        ? { value: known, fromLocalCopy: false }
        : await loadSchool(this.app.api, schoolId);
      await this.#takeClassList(value);
      this.#publish({ offline: fromLocalCopy });
      if (!isRecent && !fromLocalCopy) void this.app.service(classHub).received().catch(console.warn);
    } catch {
      this.#publish({ offline: true });
    }
    this.#publish({ loading: false });
  }

  /** Takes the class list as the phone has it, and answers it. */
  async follow(): Promise<SchoolTree | undefined> {
    try {
      await (this.#opening ??= this.#open());
      await this.#markHolidays();
    } catch (failure) {
      this.#opening = undefined;
      this.#publish({ failure: networkErrorMessage(failure) });
      return undefined;
    }
    const store = await this.app.api.getMainStore();
    const known = store && (await readStoreSnapshot(store, this.schoolClass.schoolId).catch(() => undefined));
    if (known) await this.#takeClassList(known);
    return known;
  }

  /** Puts whom the class list lacks back on it; the register follows. */
  async restorePupil(pupilId: string): Promise<void> {
    await restorePupil(this.app.api, this.schoolClass, pupilId);
    const hub = this.app.service(classHub);
    await hub.reread();
    // where the phone is full, it stands there alone
    for (const school of (await hub.classes()).schools) await this.#takeClassList(school);
  }

  async #open(): Promise<void> {
    this.#identity = await this.app.identity.getDeviceId();
    const stored = await openRegister(this.app.platform.texts, this.schoolClass.classId, this.#identity);
    this.#publish({ register: stored, stored, failure: undefined });
  }

  async #markHolidays(): Promise<void> {
    const { register } = this.view.value;
    const marked = withHolidays(this.app, register, this.year.schoolYear);
    this.#publish({ register: marked, loading: register.pupils.size === 0 });
    if (marked !== register && marked.pupils.size > 0) await this.#save();
  }

  /** The phone's own list tells as well as the backend's who has left it: most are put away, and taken back, without network. */
  async #takeClassList(school: SchoolTree): Promise<void> {
    const { register } = this.view.value;
    const list = school.classes.find(({ classroom_id }) => classroom_id === this.schoolClass.classId);
    if (!list) return;
    const today = this.app.platform.clock.today();
    this.#publish({ namesakes: namesakeTexts(list.eleves, today) });
    // with a date of years ago, who leaves would never have been there
    const isComplete = school['_snapshot_complet'] === true && !isImpossibleDay(today);
    const synced = syncRegisterPupils(register, list.eleves, today, isComplete);
    if (synced === register) return;
    this.#publish({ register: synced });
    if (synced.pupils.size > 0) this.#publish({ loading: false });
    await this.#save();
  }

  /** Sets the whole cell; takes it back where the phone cannot keep it. */
  async setAbsence(pupilId: string, day: Day, kind: AbsenceKind, justified?: boolean): Promise<void> {
    const { register } = this.view.value;
    const before = absenceAt(register, pupilId, day);
    const call = callOn(register, day);
    const ahead = isAhead(day, this.app.platform.clock.today());
    this.#publish({ register: setAbsenceKind(register, pupilId, day, kind, { justified, ahead }) });
    if (await this.#persistRegister()) return;
    this.#publish({ register: withCall(putAbsence(this.view.value.register, pupilId, day, before), day, call) });
  }

  /** Answers the new state; nothing where it could not be kept. */
  async toggleJustification(pupilId: string, day: Day): Promise<boolean | undefined> {
    this.#publish({ register: toggleJustification(this.view.value.register, pupilId, day) });
    const justified = absenceAt(this.view.value.register, pupilId, day)!.justified;
    return (await this.#persistRegister()) ? justified : undefined;
  }

  /** Notes where the call of a day stands; answers whether the phone could keep it. */
  async setCall(day: Day, call: Call): Promise<boolean> {
    const before = callOn(this.view.value.register, day);
    this.#publish({ register: withCall(this.view.value.register, day, call) });
    const saved = await this.#persistRegister();
    if (!saved) this.#publish({ register: withCall(this.view.value.register, day, before) });
    return saved;
  }

  async applyDayType(day: Day, chosen: ClosedDayType | 'rouvrir'): Promise<void> {
    const { register } = this.view.value;
    const current = register.closedDays.get(day);
    const open = current ? toggleClosedDay(register, day, current) : register;
    this.#publish({ register: chosen === 'rouvrir' ? open : toggleClosedDay(open, day, chosen) });
    await this.#persistRegister();
  }

  async setThreshold(threshold: number): Promise<void> {
    this.#publish({ register: { ...this.view.value.register, threshold } });
    await this.#persistRegister();
  }

  /** The teacher has said from when and until when pupils are counted. */
  changePupils = (changed: readonly RegisterPupil[]): Promise<void> =>
    this.change((register) => ({ ...register, pupils: new Map([...register.pupils, ...pupilsById(changed)]) }));

  async change(edit: (register: AttendanceRegister) => AttendanceRegister): Promise<void> {
    if (this.view.value.failure !== undefined) return; // an empty one would take its place
    this.#publish({ register: edit(this.view.value.register) });
    await this.#persistRegister();
  }

  async #persistRegister(): Promise<boolean> {
    const saved = await this.#save();
    const { api, navigator } = this.app;
    if (saved) api.missing.found(wholeRegister);
    else {
      api.missing.note(wholeRegister); // the banner says what helps
      // told wherever the teacher is by now
      navigator.showTimedMessage('Enregistrement impossible sur ce téléphone. Réessayez.');
    }
    return saved;
  }

  #publish(change: Partial<RegisterView>): void {
    this.view.value = { ...this.view.value, ...change };
  }
}
