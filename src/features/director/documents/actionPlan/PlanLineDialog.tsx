/*
 * Asks for one line of the action plan and resolves with the finished line, with 'supprimer', or
 * with nothing. `firstForm` turns a line into texts, the dialog edits those, and `save` trims
 * them, makes numbers of the two amounts and closes with the result. The plan itself is not
 * touched here: the caller puts the answer into its list.
 */
import { numberProblem, typedNumber } from '../../../../core/numbers';
import { textLengths } from '../../../../core/textLengths';
import { valueAt } from '../../../../core/valueAt';
import { useBegunForm } from '../../../../ui/useBegunForm';
import { BegunWork } from '../../../../data/begunWork';
import { useApp } from '../../../../app';
import { useState } from 'react';
import { AnswerButton } from '../../../../ui/AnswerButton';
import { Dialog } from '../../../../ui/Dialog';
import { DialogButtons } from '../../../../ui/DialogButtons';
import { Select } from '../../../../ui/fields/Select';
import { TextField } from '../../../../ui/fields/TextField';
import { useRoute, type Navigator } from '../../../../ui/navigator';
import css from '../documents.module.css';
import { rubrics, type PlanLine } from './actionPlan';
import { newLine } from './defaultActionPlan';

/** A new line, or the changed one; nothing where the dialog was left. */
export const askPlanLine = (navigator: Navigator, line?: PlanLine): Promise<PlanLine | 'supprimer' | undefined> =>
  navigator.show<PlanLine | 'supprimer'>(<PlanLineDialog line={line} />);

/**
 * The text fields in the order they are shown. Each name is a key of `PlanLine`; the rubric is
 * missing because it has a select of its own. `Texts`, the first form and the inputs all follow
 * from this list.
 */
const fields = [
  ['resultat', 'Résultat attendu'],
  ['activite', 'Activité'],
  ['periode', "Période d'exécution"],
  ['responsable', 'Responsable'],
  ['ressource', 'Ressource'],
  ['source', 'Source'],
  ['prix_unitaire', 'Prix unitaire (F CFA)'],
  ['quantite', 'Quantité'],
] as const;
/**
 * The two amounts are texts as well while they are typed, so a half-typed or wrong one can stand
 * in its field until it is put right.
 */
type Texts = Readonly<Record<(typeof fields)[number][0], string>>;

function firstForm(line: PlanLine | undefined) {
  // Later spreads win. A new line takes the usual values of `newLine`, such as "Achat", but its
  // amounts begin blank instead of with a 0 to be erased. An existing line overrides everything:
  // Compas begins with "2500" and "3".
  const known = { ...newLine, ...(!line && { prix_unitaire: '', quantite: '' }), ...line };
  return {
    rubric: (rubrics.find((one) => one === line?.rubrique) ?? rubrics[0]) as string,
    texts: Object.fromEntries(fields.map(([field]) => [field, String(known[field])])) as Texts,
  };
}

function PlanLineDialog({ line }: { line: PlanLine | undefined }) {
  const { close } = useRoute();
  const { platform } = useApp();
  // The initialiser runs once, so one `BegunWork` lasts as long as the dialog does.
  const [begun] = useState(() => new BegunWork(platform, 'ligne_pacc_commencee'));
  const [{ rubric, texts }, setForm, unsaved] = useBegunForm(begun, firstForm(line));
  // The first problem of the two amounts, the price before the quantity, or undefined when neither
  // has one. `?? []` makes `flatMap` drop an amount without a problem. While there is one, it is
  // passed to the save button as `unavailable`.
  const wrongAmount = [texts.prix_unitaire, texts.quantite].flatMap(
    (text) => numberProblem(text, { whole: true }) ?? [],
  )[0];
  // The order of the spreads matters: `trimmed` still holds both amounts as texts, and `amounts`
  // must come after it to replace them with numbers. A text in which no number is found counts as
  // 0.
  const save = () => {
    const trimmed = Object.fromEntries(Object.entries(texts).map(([field, text]) => [field, text.trim()])) as Texts;
    const amountIn = (text: string) => typedNumber(text, { whole: true }) ?? 0;
    const amounts = { prix_unitaire: amountIn(texts.prix_unitaire), quantite: amountIn(texts.quantite) };
    close({ rubrique: rubric, ...trimmed, ...amounts } satisfies PlanLine);
  };
  // Each change sets the rubric and the texts together, as the form is one value that is replaced
  // whole.
  return (
    <Dialog
      unsaved={unsaved}
      title={line ? 'Modifier la ligne' : 'Ajouter une ligne'}
      actions={
        <>
          {line && <AnswerButton label="Supprimer" answer="supprimer" look="danger" />}
          <DialogButtons label="Enregistrer" unavailable={wrongAmount} onTap={save} />
        </>
      }
    >
      <div className={css.fields}>
        <Select
          label="Objectif (rubrique)"
          options={rubrics.map((one) => ({ value: one as string, label: one }))}
          value={rubric}
          onChange={(chosen) => setForm({ rubric: chosen, texts })}
        />
        {fields.map(([field, label]) => (
          <TextField
            key={field}
            label={label}
            {...(field === 'prix_unitaire' || field === 'quantite'
              ? { keyboard: 'numeric' as const }
              : { capitals: 'sentences' as const })}
            longest={valueAt(textLengths, field) ?? textLengths.line}
            leadsOn
            value={texts[field]}
            onChange={(text) => setForm({ rubric, texts: { ...texts, [field]: text } })}
          />
        ))}
      </div>
    </Dialog>
  );
}
