import { formatShortDate } from '../../../core/days';
import { valueAt } from '../../../core/valueAt';
import type { SheetHeader } from '../generation/generateSheet';

/** A field that the lesson or its session proposes a value for, until the teacher writes one. */
interface ProposedField {
  readonly text: string;
  readonly proposed?: string | undefined;
  readonly own?: boolean;
}
/** What is typed above the sheet. */
export interface HeaderFields {
  readonly minutes: ProposedField;
  readonly week: ProposedField;
  /** A `Day`. */
  readonly date: ProposedField;
  readonly sheetNumber: ProposedField;
}
export const emptyHeader: HeaderFields = {
  ...{ minutes: { text: '' }, week: { text: '' }, date: { text: '' }, sheetNumber: { text: '' } },
};

export type Proposals = Readonly<Partial<Record<keyof HeaderFields, string | undefined>>>;
/** Only the fields that `proposals` names are changed. */
export const propose = (header: HeaderFields, proposals: Proposals): HeaderFields => ({
  ...header,
  ...Object.fromEntries(
    Object.entries(proposals).map(([field, value]) => [field, withProposal(valueAt(header, field)!, value)]),
  ),
});

function withProposal(field: ProposedField, value: string | undefined): ProposedField {
  if (field.own) return field;
  const proposed = value?.trim();
  if (proposed) return { text: proposed, proposed };
  return { text: field.text === field.proposed ? '' : field.text };
}

/** Another lesson: what was proposed for the one before goes, and what was written may be replaced. */
export const startAnew = (header: HeaderFields): HeaderFields =>
  propose(
    {
      minutes: { ...header.minutes, own: false },
      week: { ...header.week, own: false },
      date: { ...header.date, own: false },
      sheetNumber: { ...header.sheetNumber, own: false },
    },
    { minutes: undefined, week: undefined, date: undefined, sheetNumber: undefined },
  );

/** Length and week are those of the lesson, which goes on; day and number were those of one sheet. */
export const forNextSheet = (header: HeaderFields): HeaderFields => ({
  ...header,
  date: emptyHeader.date,
  sheetNumber: emptyHeader.sheetNumber,
});

export const written = (text: string, { proposed }: ProposedField): ProposedField => ({ text, proposed, own: true });
export const ownText = ({ own, text }: ProposedField): string | null => (own ? text : null);

/** The texts of the sheet's head; blank ones are left out. */
export function headerTexts({ minutes, week, date, sheetNumber }: HeaderFields): SheetHeader {
  const texts = {
    Duree: minutes.text.trim() && `${minutes.text.trim()} min`,
    Semaine: week.text.trim(),
    Date: date.text && formatShortDate(date.text),
    NumeroFiche: sheetNumber.text.trim(),
  };
  return Object.fromEntries(Object.entries(texts).filter(([, text]) => text));
}
