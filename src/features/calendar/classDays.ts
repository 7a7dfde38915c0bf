import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { isClassDay, weekday, weekdayNames } from '../../core/days';
import { Notifier } from '../../core/notifier';
import { daysOfSchoolYear, schoolYearOf, schoolYearOfDay } from '../../core/schoolYears';
import type { AttendanceRegister } from '../../data/attendanceRegister';
import { schoolCalendar } from './calendarService';
import type { CalendarPeriod, SchoolCalendar } from './schoolCalendar';
import { holidayOn, schoolYearEnd } from './schoolDays';

/** Why there is no class on a day. */
export interface DayOff {
  /** `semaine`: a day of the week without classes; `horsAnnee`: the class's school year has not begun, or is over. */
  readonly type: 'semaine' | 'ferie' | 'vacances' | 'horsAnnee';
  /** As it stands in the place of the lessons: « Congés de février », « Jour férié », « Mercredi ». */
  readonly name: string;
  /** That of the school calendar. */
  readonly holiday?: CalendarPeriod | undefined;
}
/** On which days a class has lessons. */
export interface ClassDays {
  /** Nothing on a day with class. */
  readonly closedBy: (day: Day) => DayOff | undefined;
}
type OfClass = Pick<ActiveClass, 'classId' | 'schoolYear'>;
type ClosedDays = AttendanceRegister['closedDays'];

/**
 * The one answer to « Is there class on this day? »: `app.service(classDays).of(schoolClass)`, or `useClassDays`. The
 * school calendar tells at once, the register of the class a moment later: which days it closes, and which days of the
 * holidays the teacher opened again. Without a class it is what the calendar says, in any year.
 */
export function classDays(app: App) {
  const calendar = app.service(schoolCalendar);
  const known = new Map<string, DaysOfClass>();
  const ofClass = (schoolClass: OfClass | undefined): DaysOfClass => {
    const key = schoolClass ? `${schoolClass.classId} ${schoolClass.schoolYear}` : '';
    const found = known.get(key) ?? new DaysOfClass(app, schoolClass);
    known.set(key, found);
    return found;
  };
  calendar.calendarChanges.subscribe(() => known.forEach((each) => void each.read()));
  return {
    of: (schoolClass: OfClass | undefined): Notifier<ClassDays> => ofClass(schoolClass).days,
    /** For what is made once, such as a document: the register has been read. */
    async read(schoolClass: OfClass | undefined): Promise<ClassDays> {
      const { days, reading } = ofClass(schoolClass);
      await reading;
      return days.value;
    },
    /** Told by whoever writes the register of a class. */
    registerChanged: (classId: string): void =>
      known.forEach((each) => void (each.schoolClass?.classId === classId && each.read())),
  };
}

class DaysOfClass {
  readonly days: Notifier<ClassDays>;
  reading = Promise.resolve();
  constructor(
    private readonly app: App,
    readonly schoolClass: OfClass | undefined,
  ) {
    this.days = new Notifier(this.#build());
    void this.read();
  }

  #build = (closedDays?: ClosedDays): ClassDays =>
    daysOfClass(this.app.service(schoolCalendar).current(), this.schoolClass?.schoolYear, closedDays);

  /** One after the other, so that an older text never comes last. What can't be read closes nothing. */
  read = (): Promise<void> =>
    (this.reading = this.reading
      .then(async () => {
        const { readRegister } = await import('./officialHolidays');
        const register = this.schoolClass && (await readRegister(this.app, this.schoolClass));
        this.days.value = this.#build(register?.closedDays);
      })
      .catch(console.warn));
}

export function daysOfClass(
  calendar: SchoolCalendar,
  ofClass: string | undefined,
  closedDays: ClosedDays | undefined,
): ClassDays {
  const years = Object.values(calendar);
  return {
    closedBy(day) {
      const schoolYear = ofClass === undefined ? schoolYearOfDay(day) : schoolYearOf(ofClass);
      const year = calendar[schoolYear];
      // Those of the summer stand in the calendar of the year that ends.
      const holiday = years.map((each) => holidayOn(each, day)).find(Boolean);
      const vacation = { type: 'vacances', name: holiday?.nom || 'Vacances', holiday } as const;
      const { first, last } = daysOfSchoolYear(schoolYear);
      const isOutside = day < (year?.rentree ?? first) || day > (year ? schoolYearEnd(year) : last);
      if (isOutside) return holiday ? vacation : { type: 'horsAnnee', name: `Hors de l'année ${schoolYear}` };
      if (!isClassDay(day)) return holiday ? vacation : { type: 'semaine', name: weekdayNames[weekday(day) - 1]! };
      // The register has the holidays of its year, but for the days that the teacher opened again.
      const closed = closedDays?.get(day) ?? (holiday && !(closedDays && year) ? 'vacances' : undefined);
      return closed === 'ferie' ? { type: closed, name: 'Jour férié' } : closed && vacation;
    },
  };
}
