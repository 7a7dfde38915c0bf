import { useState } from 'react';
import { Dialog } from '../../ui/Dialog';
import { DialogButtons } from '../../ui/DialogButtons';
import { TextField } from '../../ui/fields/TextField';
import css from './dialogs.module.css';
import type { NameAndYear } from './entered';

export interface EditDialogProps extends NameAndYear {
  title: string;
  nameLabel: string;
  /** Why it can't be changed so; the dialog stays open and says it. */
  problem: (typed: NameAndYear) => string | undefined;
}

/** Changes the name and the year of a school or a class; answers a `NameAndYear`. */
export function EditDialog({ title, nameLabel, problem, ...before }: EditDialogProps) {
  const [nom, setName] = useState(before.nom);
  const [annee_scolaire, setYear] = useState(before.annee_scolaire);
  const answer: NameAndYear = { nom: nom.trim(), annee_scolaire: annee_scolaire.trim() };
  return (
    <Dialog title={title} actions={<DialogButtons label="Enregistrer" answer={answer} unavailable={problem(answer)} />}>
      <div className={css.fields}>
        <TextField required label={nameLabel} value={nom} onChange={setName} capitals="characters" />
        <TextField label="Année scolaire" value={annee_scolaire} onChange={setYear} keyboard="tel" />
      </div>
    </Dialog>
  );
}
