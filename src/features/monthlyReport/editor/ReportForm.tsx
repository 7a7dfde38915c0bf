/*
 * Ties the fields of the report to its content. ReportForm puts the editing and the disabled flag
 * in a context; a field then names a part and a member, reads that value through useReport and
 * writes it back through editing.change. The exported report fields differ in the kind of value
 * they hold: text, whole number, date or yes/no. All of them have to be drawn inside ReportForm.
 */
import { createContext, use, useSyncExternalStore } from 'react';
import { pastDays } from '../../../core/schoolYears';
import { PickerField } from '../../../ui/dates/PickerField';
import { pickDate } from '../../../ui/dates/pickers';
import { KeptText } from '../../../ui/fields/KeptText';
import { NumberField } from '../../../ui/fields/NumberField';
import { ThemedChip } from '../../../ui/choices/ThemedChip';
import { useApp } from '../../../app';
import { useRoute } from '../../../ui/navigator';
import { reportFieldLabels } from '../content/fieldLabels';
import type { MonthlyReportContent } from '../content/reportContent';
import { reportDateText } from '../document/reportTexts';
import css from './editor.module.css';
import type { ReportEditing } from './reportEditing';
import { valueAt } from '../../../core/valueAt';

/** What the fields of a report stand in. */
interface Form {
  readonly editing: ReportEditing;
  /** Finalised, or about to be replaced. */
  readonly disabled: boolean;
}
const FormContext = createContext<Form | null>(null);
export const ReportForm = FormContext.Provider;
/**
 * The exclamation mark only tells the compiler: outside ReportForm the value is null, and reading
 * a member of it throws.
 */
export const useReportForm = (): Form => use(FormContext)!;

/** A part of the content: whoever reads it is drawn again only when that part changes. */
export function useReport<T>(select: (content: MonthlyReportContent) => T): T {
  const { content } = useReportForm().editing;
  // The selector must return the same reference as long as its part is unchanged. One that built a
  // new object or array on each call would make React draw without end.
  return useSyncExternalStore(content.subscribe, () => select(content.value));
}

type Part = 'identification' | 'effectifs' | 'personnel' | 'ecole' | 'fonctionnement' | 'conclusion';
/** The members of a part that hold this kind of value. */
type Members<P extends Part, Value> = {
  /**
   * Each member maps to its own name if it can hold the value, otherwise to never, which the
   * lookup drops. The intersection with string also removes the undefined that optional members
   * bring in.
   */
  [Key in keyof MonthlyReportContent[P]]: Value extends MonthlyReportContent[P][Key] ? Key : never;
}[keyof MonthlyReportContent[P]] &
  string;
interface FieldProps<P extends Part, Value> {
  part: P;
  name: Members<P, Value>;
  label?: string;
}

function useMember<P extends Part, Value>({ part, name, label }: FieldProps<P, Value>) {
  const { editing, disabled } = useReportForm();
  const value = useReport((content) => content[part][name]) as Value;
  // Only the part concerned is copied. The others keep their references, so whoever reads them is
  // not drawn again.
  const onChange = (next: Value) =>
    editing.change((content) => ({ ...content, [part]: { ...content[part], [name]: next } }));
  // The label given to the field wins, then the one from the shared labels, and last the bare
  // member name.
  const known: string = valueAt(reportFieldLabels, name) ?? name;
  return { value, onChange, disabled, label: label ?? known };
}

interface ReportTextFieldProps<P extends Part> extends FieldProps<P, string> {
  /** More than one: a long text. */
  lines?: number;
  maxLength?: number;
  keyboard?: 'tel';
}
export function ReportTextField<P extends Part>({
  lines = 1,
  maxLength,
  keyboard,
  ...member
}: ReportTextFieldProps<P>) {
  const field = useMember<P, string>(member);
  const given = { ...field, hint: 'À renseigner', testId: `rm_${member.part}_${member.name}` };
  // The given maxLength and keyboard count for a single line only, with 300 characters by default.
  // A long text has a limit of 4000 whatever was passed.
  if (lines === 1) return <KeptText {...given} {...{ keyboard }} maxLength={maxLength ?? 300} />;
  return <KeptText {...given} labelAbove lines={lines} maxLength={4000} />;
}

/**
 * Limits whole numbers to these two parts and gives the short form for test ids: 'rationnaires' in
 * 'fonctionnement' becomes rm_fonct_rationnaires.
 */
const idsOf = { ecole: 'ecole', fonctionnement: 'fonct' } as const;
export function ReportIntegerField<P extends keyof typeof idsOf>(member: FieldProps<P, number | null>) {
  return <CountField {...useMember<P, number | null>(member)} testId={`rm_${idsOf[member.part]}_${member.name}`} />;
}

interface CountFieldProps {
  value: number | null;
  onChange: (value: number | null) => void;
  label: string;
  disabled: boolean;
  testId: string;
}
/** A whole number, or none while the field is empty. */
export const CountField = (field: CountFieldProps) => (
  <NumberField {...field} whole empty={null} maxLength={6} hint="?" />
);

export function ReportDateField<P extends Part>(member: FieldProps<P, string>) {
  const { value, onChange, ...field } = useMember<P, string>(member);
  const { navigator } = useRoute();
  const today = useApp().platform.clock.today();
  const text = reportDateText(value) || undefined;
  const choose = async () => {
    // Keeps the day of a value that also carries a time: '2024-10-07T08:00' gives '2024-10-07'.
    // Without a readable date the picker starts at today.
    const initial = text ? value.slice(0, 10) : today;
    const limits = pastDays(today);
    // The opening of a school may lie far back, so its picker reaches to 1900. Other dates keep
    // the first day of pastDays, and all keep its remaining limits.
    const first = member.name === 'date_ouverture' ? '1900-01-01' : limits.first;
    const day = await pickDate(navigator, { ...limits, first, initial, today, help: field.label });
    if (day) onChange(day);
  };
  return (
    <PickerField
      {...field}
      outlined
      text={text}
      hint="À renseigner"
      onTap={choose}
      testId={`rm_${member.part}_${member.name}`}
    />
  );
}

/** A tap on the chosen answer takes it back. */
export function ReportYesNoField<P extends Part>(member: FieldProps<P, boolean | null>) {
  const { value, onChange, label, disabled } = useMember<P, boolean | null>(member);
  // Compared strictly with the value, so null selects neither chip: a question without an answer
  // stays distinct from "Non".
  const answers = [
    ['Oui', true],
    ['Non', false],
  ] as const;
  return (
    <div className={css.answer} role="group" aria-label={label}>
      <span className="emphasis">{label}</span>
      {answers.map(([text, answer]) => (
        <ThemedChip
          key={text}
          compact
          label={text}
          selected={value === answer}
          disabled={disabled}
          onSelect={() => onChange(value === answer ? null : answer)}
          testId={`rm_${member.part}_${member.name}_${text}`}
        />
      ))}
    </div>
  );
}
