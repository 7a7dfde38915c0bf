/*
 * Closes the form with the optional observations box, the sentence saying what is still missing,
 * and the button that makes the sheet. Whether the form is complete is worked out again from its
 * state at each render, and both the sentence and the tap handler follow from that one answer. A
 * tap goes through the conditions first, then builds the source of the sheet, opens the sheet
 * screen with it and refreshes the shared list.
 */
import { Sparkles } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { sheetList } from '../../sheetCopies';
import { headerTexts } from '../form/headerFields';
import { forgetPreparation } from '../form/savedPreparation';
import { guidance, missingItems } from '../form/missingItems';
import type { SheetGeneratorForm, SheetFormState } from '../form/SheetGeneratorForm';
import { generatedSheet } from '../generation/generateSheet';
import { acceptConditions } from './GenerationConditions';
import css from './GenerateButton.module.css';

interface Given {
  readonly form: SheetGeneratorForm;
  readonly state: SheetFormState;
  readonly schoolClass: ActiveClass;
}

export function GenerateButton({ form, state, schoolClass }: Given) {
  const app = useApp();
  const { choices, header, taughtIn } = state;
  const generate = async () => {
    // A refusal ends here, before a source is built, so the form keeps its choices.
    if (!(await acceptConditions(app))) return;
    const source = generatedSheet(app, {
      choices,
      schoolClass,
      header: headerTexts(header),
      taughtIn,
      onGenerated: () => {
        form.sheetMade();
        void forgetPreparation(app.platform); // its sheet is there: nothing is left to go on with
      },
    });
    // False when the navigator holds no programme screen. Spreading false into the source below
    // adds nothing, so the way back is there only when it leads somewhere.
    const back = app.navigator.holds(routes.programme) && {
      returnToProgramme: () => app.navigator.backTo(routes.programme),
    };
    await app.navigator.open(routes.sheet, { source: { ...source, ...back } });
    void app.service(sheetList).refresh(); // the next one is for another lesson
  };
  // guidance is asked only while something is missing; once complete, next is undefined and the
  // button gets its handler.
  const isComplete = choices.lesson !== undefined && missingItems(state).length === 0;
  const next = isComplete ? undefined : guidance(state);
  return (
    <div className={css.end}>
      {choices.lesson && (
        <CheckRow
          label={frenchSpaces('Ajouter le cadre « Observations / bilan de la séance »')}
          subtitle="Utile pour la visite d'un conseiller pédagogique."
          checked={choices.observations ?? false}
          onChange={(checked) => form.addObservations(checked)}
        />
      )}
      {next && (
        <p className={css.guidance} aria-live="polite">
          {frenchSpaces(next)}
        </p>
      )}
      <BigButton
        icon={Sparkles}
        label="Générer la fiche"
        unavailable={next}
        onTap={isComplete ? generate : undefined}
      />
    </div>
  );
}
