import { dayOf, type Day } from '../../core/clock';
import { addDays } from '../../core/days';
import { isKindergartenLevel } from '../../core/levels';
import { readLesson, type ReadLesson } from '../../data/timetableLessons';
import {
  classWeekOf,
  mondayOfClassWeek,
  usualClassWeek,
  type ClassDays,
  type DayOff,
  type SchoolYearCalendar,
} from '../calendar';
import { activitiesOn, minutesOf, timetableOfWeek, type Timetable } from './timetable';

/** What a class does at a time of a day. */
export interface ClassLesson extends ReadLesson {
  readonly date: Day;
  /** All three as the timetable writes them. */
  readonly name: string;
  readonly start: string;
  readonly end: string;
  /** 0 where neither its times nor its length can be read. */
  readonly minutes: number;
}

/** Of the timetables that a level has, one for the whole year or one for each part of it, that of the week of this day. */
export function gridOfDay(
  grids: readonly Timetable[],
  year: SchoolYearCalendar | undefined,
  day: Day,
  week?: number,
): Timetable | undefined {
  if (grids.length < 2) return grids[0];
  return timetableOfWeek(grids, week ?? (year && classWeekOf(year, day)?.number) ?? usualClassWeek(day)) ?? grids[0];
}

/** The one answer to « What does this class do on that day? ». */
export class ClassTimetable {
  readonly #read = new Map<Day, readonly ClassLesson[]>();
  /** What the names of its lessons mean: a year has a thousand lessons, and a dozen names. */
  readonly #named = new Map<string, ReadLesson>();

  /** `year`: the calendar of the class, where it is published. */
  constructor(
    private readonly grids: readonly Timetable[],
    private readonly days: ClassDays,
    private readonly year: SchoolYearCalendar | undefined,
  ) {}

  /** Nothing tells what is taught, nor which lessons are gone. */
  get isEmpty(): boolean {
    return this.grids.length === 0;
  }

  /**
   * In their order, pauses included; as the timetable has the day, whether there is class or not. `week`: of the programme,
   * for who plans one without knowing its dates.
   */
  plannedOn(date: Day, week?: number): readonly ClassLesson[] {
    if (week !== undefined) return this.#lessonsOf(date, week);
    const lessons = this.#read.get(date) ?? this.#lessonsOf(date);
    this.#read.set(date, lessons);
    return lessons;
  }

  #lessonsOf(date: Day, week?: number): readonly ClassLesson[] {
    const grid = gridOfDay(this.grids, this.year, date, week);
    if (!grid) return [];
    const lessons = activitiesOn(grid, date).map(({ activite: name, debut: start, fin: end, duree_min }) => {
      const [from, to] = [minutesOf(start), minutesOf(end)];
      const minutes = duree_min || (from !== undefined && to !== undefined ? Math.max(0, to - from) : 0);
      const read = this.#named.get(name) ?? readLesson(name, grid.niveau);
      this.#named.set(name, read);
      return { ...read, date, name, start, end, minutes };
    });
    // In the kindergarten the day is also made of welcomes, stories and rest.
    return isKindergartenLevel(grid.niveau) ? lessons.filter(({ subjects }) => subjects.length > 0) : lessons;
  }

  /** Why there is no class on a day. */
  closedBy = (date: Day): DayOff | undefined => this.days.closedBy(date);

  /** Nothing on a day without class. */
  on = (date: Day): readonly ClassLesson[] => (this.days.closedBy(date) ? [] : this.plannedOn(date));

  /** Of a week of the programme; nothing while the calendar of the year is not published. */
  mondayOfWeek = (week: number): Day | undefined => this.year && mondayOfClassWeek(this.year, week);

  /** The next day on which the class has lessons; nothing where that is further away than any holidays but those of summer. */
  dayAfter(date: Day): Day | undefined {
    const days = Array.from({ length: 21 }, (_, index) => addDays(date, index + 1));
    return days.find((day) => this.on(day).length > 0);
  }

  /** What has not ended yet, day after day, as far as so many days ahead. */
  *from(now: Date, days: number): Iterable<ClassLesson> {
    const minute = now.getHours() * 60 + now.getMinutes();
    for (let offset = 0; offset <= days; offset++)
      for (const lesson of this.on(addDays(dayOf(now), offset)))
        if (offset > 0 || (minutesOf(lesson.end) ?? 0) > minute) yield lesson;
  }
}
