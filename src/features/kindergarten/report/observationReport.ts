/*
 * Turns stored observations into the tables of a report. `reportPeriods` gives the periods to
 * choose from, and the chosen one goes to `reportSections`, which keeps the observations of those
 * days and groups them by pupil. Days are compared as `YYYY-MM-DD` text, whose alphabetical order
 * is that of the calendar. Nothing is stored between calls.
 */
import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import { addDays, formatShortDate } from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import { preparedSchoolYear } from '../../../core/schoolYears';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { SchoolCalendar } from '../../calendar';
import type { DocumentSection } from '../documents/tableDocument';
import type { ClassPupil } from '../home/KindergartenHome';
import { appreciationLabel, visibleObservations } from '../observations/observation';
import { dayText, textIn } from '../recordTexts';
import { disciplineLabel } from '../programme/disciplines';

export interface ReportPeriod {
  /**
   * May name narrower dates than `first` and `last`, which alone decide what is counted.
   */
  readonly label: string;
  /** Both included. */
  readonly first: Day;
  readonly last: Day;
}

/**
 * The terms of the school calendar, else usual ones, and the year. They follow one another without a gap, and August
 * belongs to the year that begins: some classes open before September.
 */
export function reportPeriods(schoolYear: string, today: Day, calendar: SchoolCalendar = {}): readonly ReportPeriod[] {
  const year = firstYear(schoolYear, today);
  const [begins, ends] = [`${year}-08-01`, `${year + 1}-07-31`];
  // The key is rebuilt from the year, so a school year written `2026/2027` still finds the
  // calendar's `2026-2027`.
  const published = calendar[`${year}-${year + 1}`]?.trimestres ?? [];
  // `debut` serves the label alone. The last published term is stretched to 31 July, so that
  // observations made after its end still belong to a term.
  const terms =
    published.length > 0
      ? published.map(({ nom, debut, fin }, index) => ({
          label: `${nom} (du ${formatShortDate(debut)} au ${formatShortDate(fin)})`,
          last: index < published.length - 1 ? fin : ends,
        }))
      : [
          { label: '1er trimestre (septembre à décembre)', last: `${year}-12-31` },
          { label: '2e trimestre (janvier à mars)', last: `${year + 1}-03-31` },
          { label: '3e trimestre (avril à juillet)', last: ends },
        ];
  // Each term starts the day after the one before ends: with a last day of 2026-12-04, the next
  // begins on 2026-12-05, even if it is published as starting on the 7th.
  return [
    ...terms.map((term, index) => ({ ...term, first: index === 0 ? begins : addDays(terms[index - 1]!.last, 1) })),
    { label: "Toute l'année", first: begins, last: ends },
  ];
}

/** The year in which a school year begins: `2026-2027` gives 2026; without one, that of today. */
export function firstYear(schoolYear: string, today: Day): number {
  // `2025 – 2026` is cut at the dash and trimmed to `2025`. Splitting an empty text still gives
  // one empty part, so the `!` holds.
  const written = schoolYear.split(/[-/–]/, 1)[0]!.trim();
  if (/^\d+$/.test(written)) return Number(written);
  return Number(preparedSchoolYear(today).slice(0, 4));
}

/** A table for each pupil who was observed in the period; for each one given where `always` is set. */
export function reportSections(
  records: readonly StoredRecord[],
  pupils: readonly ClassPupil[],
  { first, last }: ReportPeriod,
  always: boolean,
): DocumentSection[] {
  // Corrections are resolved before the dates are compared. The other way round, an observation
  // whose correction is dated outside the period would come back. Cutting to ten characters keeps
  // an entry with a time on the period's last day.
  const observations = visibleObservations(records).filter((record) => {
    const date = textIn(record, 'date');
    const day = date.slice(0, 10);
    return safeParse(date) && day >= first && day <= last;
  });
  return pupils.flatMap(({ id, name }) => {
    // `filter` makes a new array, so sorting it in place leaves `observations` as it was for the
    // next pupil.
    const rows = observations
      .filter(({ student_id }) => student_id === id)
      .sort((one, other) => compareTexts(orderOf(one), orderOf(other)))
      .map(rowOf);
    return rows.length > 0 || always ? [{ name, columns, rows }] : [];
  });
}

/**
 * Same order as the four cells that `rowOf` returns; change both together.
 */
const columns = [
  { title: 'Discipline', share: 2.6 },
  { title: 'Ce qui a été observé', share: 7.4 },
  { title: 'Appréciation', share: 2.6 },
  { title: 'Date', share: 1.8 },
];

/**
 * Sorts by discipline code, not by the label shown, then by date: `FR2026-12-31` comes before
 * `MATH2026-10-02`.
 */
const orderOf = (record: StoredRecord): string => textIn(record, 'discipline') + textIn(record, 'date');

function rowOf(record: StoredRecord): readonly string[] {
  const fact = textIn(record, 'fait_observe');
  const help = textIn(record, 'aide');
  // `trim` only tests for blank text; what is printed keeps its own spacing. Blank parts become
  // empty strings, which the filter below removes so that no empty line is left.
  const observed = [textIn(record, 'critere'), fact.trim() && fact, help.trim() && `Aide : ${help}`];
  return [
    disciplineLabel(textIn(record, 'discipline')),
    observed.filter(Boolean).join('\n'),
    appreciationLabel(record.donnees['appreciation']),
    dayText(textIn(record, 'date')),
  ];
}
