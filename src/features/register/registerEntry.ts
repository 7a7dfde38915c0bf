import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { networkErrorMessage } from '../../core/failureMessages';
import { Notifier } from '../../core/notifier';
import { schoolYearOf } from '../../core/schoolYears';
import { hasRecentSchools, loadSchool } from '../../data/client/schoolData';
import { hasClass, readStoreSnapshot } from '../../data/mainStore/reading';
import type { SchoolTree } from '../../data/records';
import { schoolCalendar } from '../calendar';
import {
  daysWithCall,
  emptyRegister,
  type AttendanceRegister,
  type ClosedDayType,
  type RegisterPupil,
} from './attendanceRegister';
import { syncRegisterPupils } from './classPupils';
import { newestSaved } from './newestSaved';
import { applyOfficialHolidays } from './officialHolidays';
import {
  absenceAt,
  putAbsence,
  setAbsenceKind,
  toggleClosedDay,
  toggleJustification,
  type AbsenceKind,
} from './registerModel';
import { openRegister, saveRegisterRecord } from './registerStore';
import { registerYear, type RegisterYear } from './registerYear';

export interface RegisterView {
  readonly register: AttendanceRegister;
  /** As the phone keeps it: only what stands here is shown as recorded. */
  readonly stored: AttendanceRegister;
  readonly loading: boolean;
  /** Why the register cannot be opened; nothing is then written. */
  readonly failure?: string | undefined;
  /** The class list could not be read again. */
  readonly offline: boolean;
}

/**
 * The registers opened in this run, one for each class: `app.service(openedRegisters)(schoolClass)`. A second one of the
 * same class would write over the first one's changes, were it only because the network answers late.
 */
export const openedRegisters = (app: App) => {
  const opened = new Map<string, RegisterEntry>();
  return (schoolClass: ActiveClass): RegisterEntry => {
    const { classId, schoolYear } = schoolClass;
    const entry = opened.get(classId) ?? new RegisterEntry(app, schoolClass);
    opened.set(classId, entry);
    // it may have been corrected since
    if (entry.year.schoolYear !== schoolYearOf(schoolYear)) entry.year = registerYear(schoolYear);
    return entry;
  };
};

/** What the register's screen shows and does. Every change is written at once. */
export class RegisterEntry {
  readonly view = new Notifier<RegisterView>({
    register: emptyRegister,
    stored: emptyRegister,
    loading: true,
    offline: false,
  });
  year: RegisterYear;
  #identity = '';
  #opening: Promise<void> | undefined;
  readonly #save = newestSaved(async () => {
    const { register } = this.view.value;
    await saveRegisterRecord(this.app.platform, this.schoolClass.classId, register, this.#identity);
    this.#publish({ stored: register });
  });

  constructor(
    private readonly app: App,
    private readonly schoolClass: Pick<ActiveClass, 'classId' | 'schoolId' | 'schoolYear'>,
  ) {
    this.year = registerYear(schoolClass.schoolYear);
  }

  /** Each time the screen opens: what the phone keeps is there at once, the class list follows. */
  async load(): Promise<void> {
    try {
      await (this.#opening ??= this.#open());
      await this.#markHolidays();
    } catch (failure) {
      this.#opening = undefined;
      this.#publish({ failure: networkErrorMessage(failure) });
      return;
    }
    await this.#followClassList();
  }

  async #open(): Promise<void> {
    this.#identity = await this.app.identity.getDeviceId();
    const { platform } = this.app;
    const stored = await openRegister(platform, this.schoolClass.classId, this.#identity, this.#isClassVerified);
    this.#publish({ register: stored, stored, failure: undefined });
  }

  /** The school calendar may have come anew since. */
  async #markHolidays(): Promise<void> {
    const { register } = this.view.value;
    const year = this.app.service(schoolCalendar).current()[this.year.schoolYear];
    const marked = year ? applyOfficialHolidays(register, year) : register;
    this.#publish({ register: marked, loading: register.pupils.size === 0 });
    if (marked !== register && marked.initialised) await this.#save();
  }

  readonly #isClassVerified = async (): Promise<boolean> => {
    const { schoolId, classId } = this.schoolClass;
    const store = await this.app.api.getMainStore();
    if (store && (await hasClass(store, classId, schoolId))) return true;
    const school = await loadSchool(this.app.api, schoolId).catch(() => undefined);
    return school?.value.classes.some(({ classroom_id }) => classroom_id === classId) ?? false;
  };

  async #followClassList(): Promise<void> {
    const { schoolId } = this.schoolClass;
    // A weak network takes a while: the pupils that the phone knows do not wait for it.
    const store = await this.app.api.getMainStore();
    const known = store && (await readStoreSnapshot(store, schoolId).catch(() => undefined));
    if (known) await this.#takeClassList(known, false, this.view.value.register.initialised);
    try {
      const isRecent = known && (await hasRecentSchools(this.app, schoolId));
      const { value, fromLocalCopy } = isRecent
        ? { value: known, fromLocalCopy: false }
        : await loadSchool(this.app.api, schoolId);
      await this.#takeClassList(value, !fromLocalCopy && value['_snapshot_complet'] === true);
      this.#publish({ offline: fromLocalCopy });
    } catch {
      this.#publish({ offline: true });
    }
    this.#publish({ loading: false });
  }

  /** Until the class is `settled`, later pupils were there from the start too. */
  async #takeClassList(school: SchoolTree, complete: boolean, settled = true): Promise<void> {
    const { register } = this.view.value;
    const list = school.classes.find(({ classroom_id }) => classroom_id === this.schoolClass.classId);
    if (!list) return;
    const synced = syncRegisterPupils(register, list.eleves, this.app.platform.clock.today(), complete);
    if (synced === register) return;
    this.#publish({ register: { ...synced, initialised: settled && synced.initialised } });
    if (synced.pupils.size > 0) this.#publish({ loading: false });
    if (settled) await this.#save();
  }

  /** Sets the whole cell; takes it back where the phone cannot keep it. */
  async setAbsence(pupilId: string, day: Day, kind: AbsenceKind, justified?: boolean): Promise<void> {
    const { register: before } = this.view.value;
    this.#edit(setAbsenceKind(before, pupilId, day, kind, justified));
    if (await this.#persistRegister()) return;
    const { register } = this.view.value;
    const calledDays = before.calledDays.has(day) ? register.calledDays : without(register.calledDays, day);
    this.#edit({ ...putAbsence(register, pupilId, day, absenceAt(before, pupilId, day)), calledDays });
  }

  /** Answers the new state; nothing where it could not be kept. */
  async toggleJustification(pupilId: string, day: Day): Promise<boolean | undefined> {
    this.#edit(toggleJustification(this.view.value.register, pupilId, day));
    const justified = absenceAt(this.view.value.register, pupilId, day)!.justified;
    return (await this.#persistRegister()) ? justified : undefined;
  }

  async validateCall(day: Day): Promise<void> {
    const { register } = this.view.value;
    this.#publish({ register: { ...register, calledDays: new Set([...register.calledDays, day]) } });
    if (await this.#persistRegister()) return;
    const { register: now } = this.view.value;
    this.#publish({ register: { ...now, calledDays: without(now.calledDays, day) } });
  }

  async applyDayType(day: Day, chosen: ClosedDayType | 'rouvrir'): Promise<void> {
    const { register } = this.view.value;
    const current = register.closedDays.get(day);
    const open = current ? toggleClosedDay(register, day, current) : register;
    this.#edit(chosen === 'rouvrir' ? open : toggleClosedDay(open, day, chosen));
    await this.#persistRegister();
  }

  async setThreshold(threshold: number): Promise<void> {
    this.#edit({ ...this.view.value.register, threshold });
    await this.#persistRegister();
  }

  /** Corrects from when and until when a pupil is counted. */
  async changePupil(changed: RegisterPupil): Promise<void> {
    const { register } = this.view.value;
    this.#edit({ ...register, pupils: new Map(register.pupils).set(changed.id, changed) });
    await this.#persistRegister();
  }

  async #persistRegister(): Promise<boolean> {
    const saved = await this.#save();
    // told wherever the teacher is by now
    if (!saved) this.app.navigator.showTimedMessage('Enregistrement impossible sur ce téléphone. Réessayez.');
    return saved;
  }

  /** Each day with an absence counts as called, also once the absence is taken away. */
  #edit(register: AttendanceRegister): void {
    this.#publish({ register: { ...register, calledDays: daysWithCall(register) } });
  }

  #publish(change: Partial<RegisterView>): void {
    this.view.value = { ...this.view.value, ...change };
  }
}

const without = (days: ReadonlySet<Day>, day: Day): ReadonlySet<Day> =>
  new Set([...days].filter((other) => other !== day));
