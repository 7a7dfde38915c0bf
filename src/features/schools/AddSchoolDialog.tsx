/*
 * Asks for the name and year of a new school, starting from the year it is given, and refuses a
 * name that is empty.
 */
import { CalendarDays, School } from 'lucide';
import { useState } from 'react';
import { FormDialogFrame } from '../../ui/dialogs/FormDialogFrame';
import { TextField } from '../../ui/fields/TextField';
import css from './dialogs.module.css';
import type { NameAndYear } from './entered';

/** Answers a `NameAndYear`. */
export function AddSchoolDialog({ year }: { year: string }) {
  // Kept as typed, and trimmed only for the check and the answer, so that spaces can still be
  // typed between words.
  const [nom, setName] = useState('');
  // `year` is only the first value: a later change of it moves the hint, not what the field holds.
  const [annee_scolaire, setYear] = useState(year);
  return (
    <FormDialogFrame
      icon={School}
      title="Ajouter une école"
      subtitle="Renseignez votre établissement."
      unavailable={nom.trim() === '' && "Indiquez le nom de l'école."}
      answer={{ nom: nom.trim(), annee_scolaire } satisfies NameAndYear}
    >
      <div className={css.fields}>
        <TextField
          label="Nom de l'école"
          icon={School}
          value={nom}
          onChange={setName}
          hint="Ex. EPP Baobab 1"
          capitals="characters"
          takesFocus
          required
        />
        <TextField
          label="Année scolaire"
          icon={CalendarDays}
          value={annee_scolaire}
          onChange={setYear}
          hint={`Ex. ${year}`}
          keyboard="tel"
        />
      </div>
    </FormDialogFrame>
  );
}
