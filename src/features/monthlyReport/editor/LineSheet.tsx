/*
 * Opens a sheet that asks for one line of a report list and hands the answer back through the
 * navigator. While it is open, what is written stands as text in one record keyed by field, tied
 * to begun work kept under the sheet's title. "Valider" trims the texts, turns the counts into
 * numbers and closes the sheet with the resulting object, which is what the caller of askLine was
 * waiting for.
 */
import { useBegunForm } from '../../../ui/useBegunForm';
import { BegunWork } from '../../../data/begunWork';
import { useApp } from '../../../app';
import { useState } from 'react';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { DialogButtons } from '../../../ui/DialogButtons';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute, type Navigator } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { numberProblem, typedNumber } from '../../../core/numbers';
import { textFrom } from '../content/reportContent';
import css from './editor.module.css';

type Field = readonly [key: string, label: string];
interface LineQuestion {
  readonly title: string;
  /** Member and label of each field; no line is without the first. */
  readonly fields: readonly [Field, ...Field[]];
  /** The line to change. */
  readonly initial?: object;
  /** With the sex and the situation of a person. */
  readonly staff?: boolean;
}

/** Asks for a line of a list; nothing where the sheet was left. */
export const askLine = <Line extends object>(navigator: Navigator, question: LineQuestion): Promise<Line | undefined> =>
  navigator.show<Line>(<ReportLineSheet {...question} />);

/**
 * Fields with these keys get the numeric keyboard and are answered as numbers; the others stay
 * text.
 */
const counts = new Set(['quantite', 'effectif']);
const whole = { whole: true };
const sexes = [
  { value: 'M', label: 'Homme' },
  { value: 'F', label: 'Femme' },
];
const situations = [
  { value: 'titulaire', label: 'Enseignant titulaire (matricule)' },
  { value: 'benevole', label: 'Enseignant bénévole (sans matricule)' },
  { value: 'autre', label: 'Autre personnel' },
];

function ReportLineSheet({ title, fields, initial = {}, staff }: LineQuestion) {
  const { close } = useRoute();
  const { platform } = useApp();
  // The title is part of the key, so sheets with different titles keep their begun work apart. The
  // initialiser runs once per opened sheet.
  const [begun] = useState(() => new BegunWork(platform, `ligne_commencee_${title}`));
  const [texts, setTexts, unsaved] = useBegunForm<Readonly<Record<string, string>>>(
    begun,
    Object.fromEntries(Object.entries(initial).map(([key, value]) => [key, textFrom(value)])),
  );
  const [[first, firstLabel]] = fields;
  // Starts from the texts of the current drawing, so make one change per event: a second call
  // before the next drawing would drop the first.
  const set = (key: string) => (value: string) => setTexts({ ...texts, [key]: value });
  const { sexe = '', statut = 'titulaire' } = texts;
  // A field without a problem gives an empty array, which flatMap drops, so the first entry is the
  // first problem found, or undefined when there is none.
  const wrongCount = fields.flatMap(([key]) => (counts.has(key) && numberProblem(texts[key] ?? '', whole)) || [])[0];
  const answer = () => {
    // Only the asked fields are answered. Other members of the initial line are not carried over;
    // a caller that changes a line has to merge them back.
    const written = fields.map(([key]) => {
      const text = (texts[key] ?? '').trim();
      return [key, counts.has(key) ? typedNumber(text, whole) : text];
    });
    // Without staff the spread adds nothing. With it, an untouched situation is still answered, as
    // 'titulaire'.
    close({ ...Object.fromEntries(written), ...(staff && { statut, sexe }) });
  };
  return (
    <Sheet unsaved={unsaved} title={title}>
      <div className={css.sheet}>
        <div className={staff ? css.short : css.sheet}>
          {fields.map(([key, label]) => (
            <TextField
              key={key}
              {...{
                label,
                outlined: true,
                leadsOn: true,
                testId: `rm_ligne_${key}`,
              }}
              required={key === first}
              keyboard={counts.has(key) ? 'numeric' : undefined}
              capitals="sentences"
              value={texts[key] ?? ''}
              onChange={set(key)}
            />
          ))}
        </div>
        {staff && (
          <>
            <ChoiceChips
              compact
              label="Sexe"
              options={sexes}
              value={sexe}
              onChange={(value) => set('sexe')(value === sexe ? '' : value)}
            />
            <Select outlined label="Situation" options={situations} value={statut} onChange={set('statut')} />
          </>
        )}
        <div className={css.sheetButtons}>
          <DialogButtons
            label="Valider"
            unavailable={(!texts[first]?.trim() && `À indiquer : ${firstLabel.toLowerCase()}.`) || wrongCount}
            onTap={answer}
            testId="rm_ligne_valider"
          />
        </div>
      </div>
    </Sheet>
  );
}
