/*
 * Draws the personnel sheet from two tables: `sections` decides where a field stands, `kinds`
 * which control it gets. The fields keep no values of their own. A change goes up through
 * `onChange` together with the field's name, and the new value comes back down in `sheet`.
 */
import { CalendarDays } from 'lucide';
import type { Day } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { PickerField } from '../../../ui/dates/PickerField';
import { pickDate } from '../../../ui/dates/pickers';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import type { PersonnelSheet, SheetField } from '../../../core/directorAnswers';
import css from './personnelSheet.module.css';

/**
 * A field with `choices` becomes a list, whatever its `kind`; one with neither is a plain text
 * field that asks for capitals.
 */
interface FieldKind {
  readonly label: string;
  readonly choices?: readonly string[];
  readonly kind?: 'date' | 'phone';
}

/**
 * The record type demands an entry for each `SheetField`, so a new field does not compile until it
 * is described here.
 */
const kinds: Readonly<Record<SheetField, FieldKind>> = {
  nom: { label: 'Nom et prénoms' },
  genre: { label: 'Genre', choices: ['M', 'F'] },
  fonction: {
    label: 'Fonction',
    choices: ['Directeur', 'Directrice', '1er adjoint', '1ère adjointe', 'Adjoint', 'Adjointe'],
  },
  date_naissance: { label: 'Date de naissance', kind: 'date' },
  lieu_naissance: { label: 'Lieu de naissance' },
  matricule: { label: 'Matricule' },
  emploi: { label: 'Emploi', choices: ['IO', 'IA', 'IAS'] },
  classe_grade: { label: 'Classe', choices: ['1', '2', 'P', 'E'] },
  echelon: { label: 'Échelon', choices: ['1', '2', '3', '4', '5', '6'] },
  date_arrivee: { label: "Date d'arrivée au poste", kind: 'date' },
  contact1: { label: 'Contact 1', kind: 'phone' },
  contact2: { label: 'Contact 2', kind: 'phone' },
};

/**
 * Title, then rows, then the fields of a row side by side. Unlike `kinds`, nothing here forces a
 * field to be listed, and one left out would not be shown. The first field of a row serves as its
 * key.
 */
const sections: readonly (readonly [title: string, rows: readonly (readonly SheetField[])[]])[] = [
  ['Identité', [['nom'], ['genre', 'fonction'], ['date_naissance', 'lieu_naissance']]],
  ['Carrière', [['matricule', 'emploi'], ['classe_grade', 'echelon'], ['date_arrivee']]],
  ['Contacts', [['contact1', 'contact2']]],
];

interface SheetFieldsProps {
  sheet: PersonnelSheet;
  onChange: (field: SheetField, value: string) => void;
  today: Day;
}

export const SheetFields = ({ sheet, onChange, today }: SheetFieldsProps) =>
  sections.map(([title, rows]) => (
    <SectionCard key={title} title={title}>
      <div className={css.fields}>
        {rows.map((fields) => (
          <div key={fields[0]} className={css.pair}>
            {fields.map((field) => (
              <SheetFieldControl
                key={field}
                field={field}
                value={sheet[field]}
                onChange={(value) => onChange(field, value)}
                today={today}
              />
            ))}
          </div>
        ))}
      </div>
    </SectionCard>
  ));

interface ControlProps {
  field: SheetField;
  value: string;
  onChange: (value: string) => void;
  today: Day;
}

function SheetFieldControl({ field, value, onChange, today }: ControlProps) {
  const { navigator } = useRoute();
  const { label, choices, kind } = kinds[field];
  // Gives test ids such as 'fiche_genre', which the tests look up.
  const given = { label, testId: `fiche_${field}` };
  if (choices)
    return (
      <Select
        {...given}
        options={choices.map((choice) => ({ value: choice, label: choice }))}
        value={value}
        onChange={onChange}
      />
    );
  if (kind !== 'date')
    return (
      <TextField
        {...given}
        {...(kind === 'phone' ? { keyboard: 'tel' } : { capitals: 'characters' })}
        leadsOn
        value={value}
        onChange={onChange}
      />
    );
  // A text that does not parse as a date counts as no day: the hint is shown, and the value stays
  // as it is until a day is chosen.
  const day = safeParse(value) ? value : undefined;
  // Without a day, the picker opens on 1 January 1990 for a birth and on 1 January of the current
  // year for an arrival: with today at '2025-03-14', that is '2025-01-01', which cannot lie after
  // `last`.
  const initial = day ?? (field === 'date_naissance' ? '1990-01-01' : `${today.slice(0, 4)}-01-01`);
  const choose = async () => {
    const chosen = await pickDate(navigator, { first: '1950-01-01', last: today, initial, today, help: label });
    // Closing the picker without a choice leaves the old value.
    if (chosen) onChange(chosen);
  };
  return (
    <PickerField {...given} icon={CalendarDays} hint="Choisir" text={day && formatShortDate(day)} onTap={choose} />
  );
}
