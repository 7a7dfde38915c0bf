/*
 * Displays the lines that head the school's documents and lets the director edit them in a dialog.
 * The card hands the current complements to the dialog, which keeps one text per entry of the
 * fields table, in the same order, and sends them together. The dialog answers true only after the
 * backend call has succeeded; the card then asks its parent to reload, as it keeps no copy of the
 * data.
 */
import type { Received } from '../../../api/answerForm';
import type { ComplementField, SchoolComplements, StaffAnswer } from '../../../core/directorAnswers';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { numberProblem } from '../../../core/numbers';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField, type TextFieldProps } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { directorStatus } from '../../direction';
import css from './staff.module.css';
import { decimalComma, headerTexts } from './staffTexts';

/** What stands at the top of the school's documents; its director fills in what is missing. */
export function SchoolHeaderCard({
  staff,
  onChanged,
}: {
  staff: Received<StaffAnswer>;
  onChanged: () => Promise<void>;
}) {
  const { navigator } = useRoute();
  const edit = async () => {
    // Waits until the dialog is closed; without a true answer the card stays as it is and nothing
    // is reloaded.
    const saved = await navigator.show<boolean>(<SchoolHeaderDialog complements={staff.complements ?? {}} />);
    if (saved) void onChanged();
  };
  return (
    <SectionCard title="En-tête de l'école">
      <p className="title">{`ÉCOLE : ${(staff.etablissement?.nom ?? '').toUpperCase()}`}</p>
      {headerTexts(staff).map((text) => (
        <p key={text} className="body-text">
          {frenchSpaces(text)}
        </p>
      ))}
      <div className={css.buttons}>
        <TextButton look="outlined" label="Compléter l'en-tête" onTap={edit} testId="modifier_en_tete" />
      </div>
    </SectionCard>
  );
}

/**
 * The position in this table ties a field to its text in the dialog. The keyboard also picks the
 * check: 'text' has none, 'numeric' wants a whole number, 'decimal' does not.
 */
const fields: readonly (readonly [ComplementField, label: string, keyboard: TextFieldProps['keyboard']])[] = [
  ['date_creation', 'Date de création (ex. 1975)', 'text'],
  ['secteur_pedagogique', 'Secteur pédagogique', 'text'],
  ['distance_iep_km', "Distance entre l'école et l'IEP (km)", 'decimal'],
  ['nombre_salles', 'Nombre de salles de classe', 'numeric'],
  ['code_ecole', 'Code école', 'text'],
];

/** Closes once the backend has what was typed. */
function SchoolHeaderDialog({ complements }: { complements: Received<SchoolComplements> }) {
  const { api } = useApp().service(directorStatus);
  const { close, showFailure } = useRoute();
  // Computed once, when the dialog opens, so a later change of complements does not overwrite what
  // is typed. A distance of 2.5 starts as 2,5 and a missing value as an empty text.
  const [texts, setTexts] = useState(() =>
    fields.map(([field]) =>
      field === 'distance_iep_km' ? decimalComma(complements[field]) : `${complements[field] ?? ''}`,
    ),
  );
  // The first problem in table order, or undefined. A text field yields false, which || turns into
  // an empty list that flatMap drops.
  const wrongNumber = fields.flatMap(
    ([, , keyboard], index) =>
      (keyboard !== 'text' && numberProblem(texts[index]!, { whole: keyboard === 'numeric' })) || [],
  )[0];
  const save = async () => {
    try {
      // Every field is sent, cleared ones as an empty text, so that an erased value reaches the
      // backend too.
      await api.saveSchoolComplements(
        Object.fromEntries(fields.map(([field], index) => [field, texts[index]!.trim()])),
      );
      close(true);
    } catch (failure) {
      // The dialog stays open after a failure, which keeps the typed texts for another attempt.
      showFailure(directorErrorText(failure));
    }
  };
  return (
    <Dialog
      title="En-tête de l'école"
      actions={<DialogButtons label="Enregistrer" unavailable={wrongNumber} onTap={save} />}
    >
      <div className={css.fields}>
        {fields.map(([field, label, keyboard], index) => (
          <TextField
            key={field}
            label={label}
            keyboard={keyboard}
            leadsOn
            value={texts[index]!}
            onChange={(text) => setTexts(texts.with(index, text))}
            testId={`en_tete_${field}`}
          />
        ))}
      </div>
    </Dialog>
  );
}
