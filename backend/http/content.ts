import { defaultCalendar, type SchoolCalendar } from '../../src/features/calendar/schoolCalendar';

/** What the maker publishes for every teacher, in place of what the application was built with. */
export interface Content {
  /** The text of each reference document, by its key. */
  readonly curricula: Readonly<Record<string, string>>;
  readonly calendar: SchoolCalendar;
  /** The text of the kindergarten's programme with its proposed sheets, where there is a newer one. */
  readonly kindergarten?: string;
}

export const noNewContent: Content = { curricula: {}, calendar: defaultCalendar };
