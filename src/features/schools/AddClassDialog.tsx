/*
 * Asks for the school, level, name and year of a new class and hands them back as one answer. What
 * is typed lives in local state, and each render builds the whole answer from it, so the check by
 * `problem` and the answer given see the same values. With a single school nothing is asked about
 * it, and its year is taken into account for the year proposed.
 */
import { CalendarDays, GraduationCap, Layers, School } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { levels, levelsNamed, parseLevelFromClassName, type Level } from '../../core/levels';
import type { SchoolTree } from '../../data/records';
import { NoteBox } from '../../ui/cards/NoteBox';
import { ChoiceTiles } from '../../ui/choices/ChoiceTiles';
import { FormDialogFrame } from '../../ui/dialogs/FormDialogFrame';
import { Select } from '../../ui/fields/Select';
import { TextField } from '../../ui/fields/TextField';
import { FieldLabel } from '../../ui/texts/FieldLabel';
import css from './dialogs.module.css';
import { schoolContents } from './classEntries';
import { offeredYears, yearOfNewClass, type NameAndYear } from './entered';

export interface EnteredClass extends NameAndYear {
  readonly schoolId: string;
  readonly niveau: Level;
}

/**
 * `problem` runs on each render, thus at each letter typed: it must be quick and change nothing.
 */
interface AddClassDialogProps {
  schools: readonly SchoolTree[];
  /** Chosen at first. */
  level?: Level | undefined;
  /** Why there can't be such a class, ready to show. */
  problem: (entered: EnteredClass) => string | undefined;
}

/** Answers an `EnteredClass`, named after its level where no name was typed. */
export function AddClassDialog({ schools, level = 'CM2', problem }: AddClassDialogProps) {
  const today = useApp().platform.clock.today();
  const only = schools.length === 1 ? schools[0] : undefined;
  // Empty with several schools, as it isn't known yet which one is meant.
  const yearOfSchool = only?.annee_scolaire?.trim() ?? '';
  const [schoolId, setSchool] = useState(only?.school_id);
  // Stays undefined until a tile is tapped: until then the level follows the name as it is typed,
  // and afterwards the tile wins whatever the name says.
  const [chosen, setLevel] = useState<Level>();
  const [name, setName] = useState('');
  // « CM1 A » entered as a CM2 by oversight could not be put right: the level of a class never changes
  const niveau = chosen ?? parseLevelFromClassName(name) ?? level;
  const [annee_scolaire, setYear] = useState(yearOfNewClass(today, yearOfSchool));
  // The empty `schoolId` never reaches `problem`, because a missing school is refused before it is
  // called. A name of spaces counts as none: with CM2 chosen, the class is called « CM2 ».
  const entered: EnteredClass = { schoolId: schoolId ?? '', niveau, nom: name.trim() || niveau, annee_scolaire };
  return (
    <FormDialogFrame
      centred
      icon={GraduationCap}
      title="Ajouter une classe"
      subtitle="Renseignez les informations de votre classe."
      unavailable={schoolId === undefined ? "Choisissez l'école." : problem(entered)}
      answer={entered}
    >
      <div className={css.fields}>
        {schools.length > 1 && (
          <Select
            label="École"
            icon={School}
            hint="Choisir l'école"
            required
            options={schoolChoices(schools)}
            value={schoolId}
            onChange={setSchool}
          />
        )}
        <div className={css.levels}>
          <FieldLabel icon={Layers} label="Niveau" />
          <ChoiceTiles
            label="Niveau"
            columns={3}
            narrowest={80}
            options={levels.map((value) => ({ value, label: value }))}
            value={niveau}
            onChange={setLevel}
          />
        </div>
        <TextField
          label="Nom de la classe"
          icon={GraduationCap}
          value={name}
          onChange={setName}
          hint={`Ex. ${level} A`}
          capitals="characters"
        />
        {levelsNamed(name).length > 1 && (
          <NoteBox
            warning
            text="Deux niveaux ? Créez une classe pour chacun : les matières et les rangs sont ceux d'un seul niveau."
          />
        )}
        <Select
          label="Année scolaire"
          icon={CalendarDays}
          options={offeredYears(today, yearOfSchool).map((value) => ({ value, label: value }))}
          value={annee_scolaire}
          onChange={setYear}
        />
      </div>
    </FormDialogFrame>
  );
}

/** A teacher who adds the school anew each year has several of one name. */
const schoolChoices = (schools: readonly SchoolTree[]) =>
  schools.map((school) => {
    // Adds only what is needed to tell the schools apart. A name borne once stands alone; two «
    // EPP Baobab 1 » of different years become « EPP Baobab 1 · 2026-2027 » and the like; where
    // the year is the same too, the contents follow. The filter drops the parts that are false or
    // empty, so no separator is left over.
    const { school_id, nom, annee_scolaire } = school;
    const namesakes = schools.filter((other) => other !== school && other.nom === nom);
    const isTwin = namesakes.some((other) => other.annee_scolaire === annee_scolaire);
    const label = [nom, namesakes.length > 0 && annee_scolaire, isTwin && schoolContents(school)];
    return { value: school_id, label: label.filter(Boolean).join(' · ') };
  });
