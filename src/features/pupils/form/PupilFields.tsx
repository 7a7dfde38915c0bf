/*
 * Lays out the inputs of the pupil form and holds none of their values: each text comes from
 * `entry`, and each edit goes up through `onChange` as a field name and its new text. The helper
 * `text` ties an input to its field and is handed down to `Schooling` and `Conduct`, so they read
 * and write the same entry. Errors come from the parent, which refuses to save on them, while the
 * doubts about birth date and schooling are worked out here on each render and block nothing.
 */
import {
  CalendarDays,
  Cake,
  Dumbbell,
  FileText,
  Flag,
  GraduationCap,
  IdCard,
  ChevronDown,
  MapPin,
  Phone,
  Smile,
  UserRound,
  UsersRound,
  VenusAndMars,
} from 'lucide';
import { useRef } from 'react';
import { parseTypedBirthDate } from '../../../core/birthDates';
import type { Day } from '../../../core/clock';
import { addDays, formatShortDate } from '../../../core/days';
import { textLengths } from '../../../core/textLengths';
import { pickDate } from '../../../ui/dates/pickers';
import { PhoneField } from '../../../ui/fields/PhoneField';
import { Select } from '../../../ui/fields/Select';
import { TextField, type TextFieldProps } from '../../../ui/fields/TextField';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';
import { showMenu } from '../../../ui/PopupMenu';
import { ToneBadge } from '../../../ui/texts/ToneBadge';
import { ageLabel, sexWords } from '../pupilRecord';
import { ChipField } from './ChipField';
import { FieldGroup } from './FieldGroup';
import css from './PupilForm.module.css';
import {
  birthDateWarning,
  conductWords,
  isRepeating,
  schoolingWarning,
  type EntryErrors,
  type EntryField,
  type PupilEntry,
} from './pupilEntry';

interface PupilFieldsProps {
  entry: PupilEntry;
  onChange: (field: EntryField, value: string) => void;
  /**
   * Stays empty until the first attempt to save, so a form just opened does not complain of
   * missing names.
   */
  errors: EntryErrors;
  schoolYear: string;
  today: Day;
  /** « Nom » is typed at once. */
  takesFocus: boolean;
}

/**
 * The inputs that can be refused stand in the order in which `entryErrors` lists them, from « Nom
 * » down to « Contacts ». The form screen moves to the first error, so moving an input here
 * without moving its error there would send the teacher to a lower field first. « Non précisé » is
 * offered once a sex is set, as the way to clear it.
 */
export function PupilFields({ entry, onChange, errors, schoolYear, today, takesFocus }: PupilFieldsProps) {
  const { navigator } = useRoute();
  // Spread first in each input, so that what follows can override it, as `Schooling` does with
  // `outlined`. The `testId` is more than a test hook: the form screen finds a refused field by
  // it, for instance `eleve_nom`.
  const text: TextOf = (field) => ({
    value: entry[field],
    onChange: (value) => onChange(field, value),
    leadsOn: true,
    outlined: true,
    testId: `eleve_${field}`,
  });
  // Read afresh from the typed text on each render, so the age in the label and the calendar's
  // starting day follow the typing.
  const born = parseTypedBirthDate(entry.date_naissance, today);
  // With today at 2025-03-10, the calendar runs from 1995-01-01 to today and opens at the typed
  // birth date, or at 2016-03-10 where there is none or it lies in the future. Days are texts with
  // the year first, so `<=` compares them in order of time.
  const pickBirthDate = async () => {
    const day = await pickDate(navigator, {
      first: `${Number(today.slice(0, 4)) - 30}-01-01`,
      last: today,
      initial: born && born <= today ? born : yearsBefore(today, 9),
      help: 'Date de naissance',
      confirm: 'Valider',
    });
    // A picked day is written as text, just as if typed, so the entry has one form of the date to
    // check and save. Leaving the calendar without a day keeps what was typed.
    if (day) onChange('date_naissance', formatShortDate(day));
  };
  const age = ageLabel(born, schoolYear, today);
  return (
    <>
      <TextField
        {...text('nom')}
        takesFocus={takesFocus}
        icon={UserRound}
        label="Nom"
        hint="Entrez le nom de l'élève"
        capitals="characters"
        error={errors.nom}
      />
      <TextField
        {...text('prenoms')}
        icon={UserRound}
        label="Prénoms"
        hint="Entrez les prénoms de l'élève"
        capitals="words"
        error={errors.prenoms}
      />
      <Select
        outlined
        icon={VenusAndMars}
        label="Genre"
        hint="Sélectionnez le genre"
        options={[
          { value: 'F', label: sexWords.F },
          { value: 'M', label: sexWords.M },
          ...(entry.sexe ? [{ value: '', label: 'Non précisé' }] : []),
        ]}
        value={entry.sexe || undefined}
        onChange={(value) => onChange('sexe', value)}
        testId="eleve_sexe"
      />
      <TextField
        {...text('matricule')}
        icon={IdCard}
        label="Matricule"
        hint="Entrez le matricule de l'élève"
        capitals="characters"
      />
      <TextField
        {...text('date_naissance')}
        icon={Cake}
        label={`Date de naissance (${age ?? 'Âge'})`}
        hint="JJ/MM/AA"
        guidance="Écrivez la date, ou touchez le calendrier."
        error={errors.date_naissance}
        doubt={birthDateWarning(entry, today)}
        suffix={<IconButton icon={CalendarDays} label="Choisir dans le calendrier" onTap={pickBirthDate} />}
      />
      <Schooling entry={entry} text={text} errors={errors} />
      <ChipField
        icon={Flag}
        label="Nationalité"
        options={[
          { value: 'IV', label: 'IV · Ivoirien' },
          { value: 'ET', label: 'ET · Étranger' },
        ]}
        value={entry.nationalite}
        onChange={(value) => onChange('nationalite', value)}
      />
      <TextField
        {...text('groupe_eps')}
        icon={Dumbbell}
        label="Groupe d'EPS"
        hint="Entrez le groupe d'EPS"
        capitals="sentences"
      />
      <TextField
        {...text('lieu_naissance')}
        icon={MapPin}
        label="Lieu de naissance"
        hint="Entrez le lieu de naissance"
        capitals="words"
      />
      <ChipField
        icon={FileText}
        label="Extrait de naissance"
        options={[
          { value: 'NON', label: 'A un extrait' },
          { value: 'OUI', label: 'Sans extrait' },
        ]}
        value={entry.sans_extrait}
        onChange={(value) => onChange('sans_extrait', value)}
      />
      <TextField
        {...text('nom_parent')}
        icon={UsersRound}
        label="Nom du parent"
        hint="Nom et prénoms"
        guidance="Repris dans la fiche d'émargement de la distribution des kits."
        capitals="words"
      />
      <PhoneField
        {...text('contacts')}
        icon={Phone}
        label="Contacts"
        hint="Entrez le numéro de contact"
        guidance="Numéro WhatsApp du parent (10 chiffres, ex. 07 01 02 03 04) : il sert à envoyer le relevé de notes."
        error={errors.contacts}
      />
      <Conduct text={text} onChange={(value) => onChange('conduite', value)} />
    </>
  );
}

/**
 * The part of an input's props that depends on its field alone; label, icon and error are left to
 * the place that draws it.
 */
type TextOf = (field: EntryField) => Pick<TextFieldProps, 'value' | 'onChange' | 'leadsOn' | 'outlined' | 'testId'>;

/**
 * Both counts of years share one frame. The badge appears from 2 years in the class, since the
 * current year counts as the first. An error under a field prevents saving, the warning below them
 * does not.
 */
function Schooling({ entry, text, errors }: { entry: PupilEntry; text: TextOf; errors: EntryErrors }) {
  // `outlined` is turned off after the spread because `FieldGroup` already draws the frame around
  // both.
  const years = (field: 'scolarite_classe' | 'scolarite_totale', label: string) => {
    const error = errors[field];
    return <TextField {...text(field)} outlined={false} label={label} hint="—" keyboard="numeric" error={error} />;
  };
  // 3 years in class with 2 in total gives the warning; while either is empty or not a whole
  // number there is nothing to compare, and no warning.
  const warning = schoolingWarning(entry);
  return (
    <FieldGroup icon={GraduationCap} label="Scolarité (années)">
      <div className={css.pair}>
        {years('scolarite_classe', 'En classe : ')}
        {years('scolarite_totale', 'Totale : ')}
      </div>
      {isRepeating(entry) && (
        <p className={css.mark}>
          <ToneBadge tone="attente" text="Redoublant" />
        </p>
      )}
      {warning && (
        <p className={css.warning} role="status">
          {warning}
        </p>
      )}
    </FieldGroup>
  );
}

/**
 * Free text with suggestions: a chosen word replaces the whole text, and can still be edited
 * afterwards. `onChange` is bound to `conduite` by the parent, as the menu does not go through the
 * props made by `text`.
 */
function Conduct({ text, onChange }: { text: TextOf; onChange: (value: string) => void }) {
  const { navigator } = useRoute();
  const field = useRef<HTMLDivElement>(null);
  const suggest = async () => {
    const words = conductWords.map((word) => ({ value: word, label: word }));
    // The wrapper `div` is there so that the button can be found: the first `button` inside it is
    // handed to the menu. Another button placed before the suffix would be taken instead, and
    // without a button the `!` would let a null through.
    const chosen = await showMenu(navigator, field.current!.querySelector('button')!, words);
    if (chosen) onChange(chosen);
  };
  return (
    <div ref={field}>
      <TextField
        {...text('conduite')}
        icon={Smile}
        label="Conduite"
        hint="Choisissez ou écrivez"
        longest={textLengths.conduite}
        capitals="sentences"
        suffix={<IconButton icon={ChevronDown} label="Suggestions" onTap={suggest} />}
      />
    </div>
  );
}

/** The 29th of February becomes the day after where the year has none. */
const yearsBefore = (day: Day, years: number): Day => addDays(`${Number(day.slice(0, 4)) - years}${day.slice(4)}`, 0);
